#pragma once
// What each tile of a tileset is: ground, wall, water and so on.
namespace TileMap {
int kindOf(int tileset, int tile);  // bits of Tile; 0 for an unknown tileset or tile

// The picture for a map's last row and the space below it, if the map contains this tile. -1: this tile doesn't decide
// that.
int bottomImageOf(int tileset, int tile);
}  // namespace TileMap
