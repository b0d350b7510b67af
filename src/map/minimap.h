#pragma once
// The small picture of the running TAB's map on the HUD: it follows the own character. Logical pixels; a pixel there is
// 12 on the map.
#include "map/TileMap.h"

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

void updateMinimapTarget();  // each tick, as is the next
void easeMinimap();
void paintMinimap(mGraphics& g);
bool takeMinimapTap();  // the player has just tapped it

// A square with a white edge: people on maps.
constexpr int peopleMark = 0x00FF00;
void paintMapMark(mGraphics& g, int x, int y, int rgb);
}  // namespace TileMap
