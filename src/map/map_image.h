#pragma once
// A picture of the current account's whole map, for the minimap and the map screen. Each tile has 2 x 2 logical pixels.
#include "base/ref.h"

class Image;

namespace TileMap {
Ref<Image> getMapImage();  // null until it has been drawn
void refreshMapImage();    // draws a new one if the map has changed
}  // namespace TileMap
