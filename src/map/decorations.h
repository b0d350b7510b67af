#pragma once
// The pictures of the decorations that the server has put on the current account's map.
#include <unordered_map>

#include "base/ref.h"

class Image;

namespace TileMap {
std::unordered_map<int, Ref<Image>>& getTreeImages();  // by decoration id
}
