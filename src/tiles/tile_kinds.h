#pragma once
// The kind of each tile of a tileset: ground, wall, water and so on.
namespace TileMap {
int kindOf(int tileset, int tile);  // bits of Tile; 0 for an unknown tileset or tile

// If a map contains this tile: the picture for the map's last row and the space below it. -1: the tile doesn't change
// that picture.
int bottomImageOf(int tileset, int tile);
}  // namespace TileMap
