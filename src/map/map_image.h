#pragma once
// The picture of the whole map of the running TAB, 2 logical pixels a tile: for the minimap and the map screen.
#include "base/ref.h"

class Image;

namespace TileMap {
Ref<Image> getMapImage();  // null until it is drawn
void refreshMapImage();    // draws it anew if the map is another one
}  // namespace TileMap
