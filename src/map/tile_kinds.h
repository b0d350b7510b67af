#pragma once
// What the tiles of each tileset are, by tile id.
namespace TileMap {
int kindOf(int tileset, int tile);  // bits of Tile; 0 for an unknown tileset or tile

// The picture that carries on a map below its last row when this tile lies there; -1: the tile has no say in it.
int bottomImageOf(int tileset, int tile);
}  // namespace TileMap
