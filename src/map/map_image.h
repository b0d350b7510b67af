#pragma once
// A picture of the current account's whole map, for the minimap and the map screen.
#include "base/ref.h"

class Image;

namespace TileMap {
constexpr int minimapTileSize = 2;  // width and height of a tile in the picture, in logical pixels

Ref<Image> getMapImage();  // null until it has been drawn
void refreshMapImage();    // draws a new one if the map has changed
}  // namespace TileMap
