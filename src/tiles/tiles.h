#pragma once
// The tiles of the current account's map, and questions about a place on it. px, py, x and y are pixels of the map;
// column and row count tiles. There is no ground outside the map.
#include "base/array.h"

namespace TileMap {
constexpr int outside = 1000;  // tileBitsAtTile() and tileAt() return it above and below the map

using Grid = Array<int>;  // row by row
Grid& getTiles();         // tile ids from 1 on; 0: no tile
Grid& getTileBitsArray();

bool hasTileBits(int px, int py, int bits);  // true if all these bits are set
void setTileBitsAt(int px, int py, int bits);
void clearTileBitsAt(int px, int py, int bits);
int tileBitsAtTile(int column, int row);
int tileAt(int column, int row);
int snapToTileX(int v);
int snapToTileY(int v);

bool findStandPoint(int x, int y, int& standX, int& standY);  // finds ground near a place; false if there is none
// Returns a height at which a character isn't inside the ground: y itself, else the nearest one above, else the nearest
// one below. If there is none, the top of y's tile.
int findFreeStandY(int x, int y);
int medianGroundY();  // the median height of the map's ground
}  // namespace TileMap
