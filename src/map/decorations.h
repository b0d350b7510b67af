#pragma once
// The pictures of the decorations that the server puts into the running TAB's map.
#include <unordered_map>

#include "base/ref.h"

class Image;

namespace TileMap {
std::unordered_map<int, Ref<Image>>& getTreeImages();  // by decoration id
}
