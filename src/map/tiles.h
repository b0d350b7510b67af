#pragma once
// The grid of the running TAB's map and what lies at a place: TileMap's tile queries. Positions are map pixels unless a
// name says Tile; outside the map there is nothing to stand on.
#include "base/array.h"

namespace TileMap {
constexpr int outside = 1000;  // the bits and the tile id of a place outside

using Grid = Array<int>;  // row by row
Grid& getTiles();         // ids from 1, 0: no tile
Grid& getTileBitsArray();

bool hasTileBits(int px, int py, int bits);  // all of them
void setTileBitsAt(int px, int py, int bits);
void clearTileBitsAt(int px, int py, int bits);
int tileBitsAtTile(int column, int row);
int tileAt(int column, int row);
int snapToTileX(int v);
int snapToTileY(int v);

bool findStandPoint(int x, int y, int& standX, int& standY);  // ground near a place
int findFreeStandY(int x, int y);                             // the nearest row in which a body has room
int usualGround();                                            // half of the map's ground lies higher, half lower
}  // namespace TileMap
