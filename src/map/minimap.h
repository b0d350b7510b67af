#pragma once
// The minimap, a small picture of the current account's map in the game screen. It follows the own character. Sizes are
// logical pixels; one pixel of the minimap is 12 pixels of the map.
#include "map/map_image.h"
#include "tiles/TileMap.h"

class mGraphics;

namespace TileMap {
constexpr int minimapScale = tileSize / minimapTileSize;

#define MINIMAP_STATE(ROW)                                       \
  ROW(int, getViewportX, setViewportX, viewportX, 0)             \
  ROW(int, getViewportY, setViewportY, viewportY, 0)             \
  ROW(int, getViewportWidth, setViewportWidth, viewportWidth, 0) \
  ROW(int, getViewportHeight, setViewportHeight, viewportHeight, 0)
MINIMAP_STATE(TAB_DECLARE)
void setViewport(int x, int y, int width, int height);

void updateMinimapTarget();  // call this and easeMinimap() in each tick
void easeMinimap();
void paintMinimap(mGraphics& g);
bool takeMinimapTap();  // true if the player has just tapped the minimap

// Marks on maps are squares with a white border. peopleMark is the colour for party members and NPCs.
constexpr int peopleMark = 0x00FF00;
void paintMapMark(mGraphics& g, int x, int y, int rgb);
}  // namespace TileMap
