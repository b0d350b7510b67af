/*
 * Turns a tile id into its bits of Tile, and into the picture below the map. The lists in kinds
 * are unpacked once, at the first kindOf(), into a table indexed by tileset and id; later calls
 * only look up. bottomImageOf() doesn't use that table, its few cases are written out in the code.
 */
#include "tiles/tile_kinds.h"

#include <array>
#include <string_view>

#include "base/text.h"
#include "tiles/TileMap.h"

namespace {
using namespace TileMap;
constexpr int tilesets = 6, ids = 256;

// One kind of tile in one tileset. The ids are separated by spaces, and a range includes both
// ends.
struct Row {
  int tileset, bits;
  std::string_view tiles;
};
// A tile may be in several rows, and its bits add up: tile 61 of tileset 1 is ground, deep and a
// wall on both sides, which gives 0x2 + 0x1000 + 0x4 + 0x8 = 0x100E.
constexpr Row kinds[] = {
    {1, TILE_GROUND, "1-7 36 37 54 61 73 74 91-94 97 98 116-118 120"},
    {1, TILE_DEEP, "2-6 20-23 36-39 61"},
    {1, TILE_WALL_LEFT, "37 38 61"},
    {1, TILE_WALL_RIGHT, "36 39 61"},
    {1, TILE_PARALLAX, "8-10 12-14 30"},
    {1, TILE_FALL, "17"},
    {1, TILE_FALL_TOP, "18"},
    {1, TILE_WATER, "19"},
    {1, TILE_BRIDGE, "7"},
    {1, TILE_DEADLY, "35"},
    {1, TILE_FRONT, "32-34"},

    {2, TILE_GROUND, "1-7 36 37 54 61 73 76-79 82 83 98-100 102 103 108-110 112 113 116 117 125-127 129 130"},
    {2, TILE_DEEP, "1 3-6 20-23 36-39 55 109 111-116 127 129 130"},
    {2, TILE_WALL_LEFT, "37 38 61 127 130 131"},
    {2, TILE_WALL_RIGHT, "36 39 61 127 129 132"},
    {2, TILE_PARALLAX, "8-10 12-14 30 135"},
    {2, TILE_FALL, "17"},
    {2, TILE_FALL_TOP, "18"},
    {2, TILE_WATER, "19 134"},
    {2, TILE_BRIDGE, "7"},
    {2, TILE_DEADLY, "35"},
    {2, TILE_CEILING, "61 127"},
    {2, TILE_FRONT, "32-34"},

    {3, TILE_GROUND, "1-7 11 14 17 43 51 63 65 67 68 71 72 83-85 87 91 94 97 98 106 107 111 113 117-119 125 126"},
    {3, TILE_GROUND, "129-131 133 136 138 139 142"},
    {3, TILE_DEEP, "9 10 12 15 16 44 45 116 123 124"},
    {3, TILE_WALL_LEFT, "6 15 51 95 97 106 111 123 125 138 140"},
    {3, TILE_WALL_RIGHT, "7 16 51 96 98 107 111 124 126 139 141"},
    {3, TILE_FALL, "23"},
    {3, TILE_FALL_TOP, "24"},
    {3, TILE_WATER, "25"},
    {3, TILE_BRIDGE, "17"},
    {3, TILE_DEADLY, "34"},
    {3, TILE_CEILING, "51 68 111"},
    {3, TILE_SOLID, "82 110 143"},
    {3, TILE_FRONT, "26 33 103-105"},
    {3, TILE_EXTRA1, "142"},
    {3, TILE_EXTRA2, "113"},
    {3, TILE_EXTRA3, "40 41"},
    {3, TILE_EXTRA4, "110"},
    {3, TILE_EXTRA5, "143"},

    {4, TILE_GROUND, "1-6 9 10 13 14 43-45 50 79 80"},
    {4, TILE_WALL_LEFT, "9 11"},
    {4, TILE_WALL_RIGHT, "10 12"},
    {4, TILE_BRIDGE, "13 14"},
    {4, TILE_WATER, "76 77"},

    {5, TILE_GROUND, "6-8 36 50 51 55-59 68 70 73-75 77 78 117 118 130"},
    {5, TILE_WALL_LEFT, "6 117"},
    {5, TILE_WALL_RIGHT, "7 117"},
    {5, TILE_FALL, "10 11"},
    {5, TILE_WATER, "12 13"},
};

using Table = std::array<std::array<int, ids>, tilesets>;

Table readKinds() {
  Table table{};
  for (auto& row : kinds)
    for (auto& range : split(row.tiles, " ")) {
      const auto ends = split(range, "-");
      // An entry without a dash has the same front and back, so "36" sets one id and "1-7" sets
      // seven. The ids must be numbers below 256, because they are used as indexes directly.
      for (auto id = *number(ends.front()); id <= *number(ends.back()); id++)
        table[std::size_t(row.tileset)][std::size_t(id)] |= row.bits;
    }
  return table;
}

bool isOneOf(int tile, std::initializer_list<int> tiles) { return std::ranges::count(tiles, tile) > 0; }
}  // namespace

namespace TileMap {
int kindOf(int tileset, int tile) {
  static const Table table = readKinds();
  // Tileset 0 passes this test but has no rows in kinds, so it gives 0 as well. Tileset 6 is
  // refused here.
  if (tileset < 0 || tileset >= tilesets || tile < 0 || tile >= ids) return TILE_NONE;
  return table[std::size_t(tileset)][std::size_t(tile)];
}

// Tiles 109 and 110 of tileset 3 are their own picture. For the other listed tiles it is the id
// before them, such as 21 for tile 22 in tileset 1.
int bottomImageOf(int tileset, int tile) {
  if (tileset == 3 && isOneOf(tile, {109, 110})) return tile;
  const bool continuesBelow = (tileset == 1 && tile == 22) || (tileset == 2 && isOneOf(tile, {22, 103, 111})) ||
                              (tileset == 3 && isOneOf(tile, {12, 51, 88, 116, 128}));
  return continuesBelow ? tile - 1 : -1;
}
}  // namespace TileMap
