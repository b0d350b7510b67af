/*
 * Keeps the two grids of the current tab's map and answers questions about places on it. Questions
 * in pixels go through indexOf() and isInside(), so a place without a tile has no bits, and
 * changing it does nothing. The searches for ground build on hasTileBits() and tileBitsAtTile(),
 * and need the bits that setTileKinds() has set.
 */
#include "tiles/tiles.h"

#include <algorithm>
#include <vector>

#include "tabs/tab.h"
#include "tiles/TileMap.h"

namespace {
struct State {
  TileMap::Grid tiles, bits;
};

// -1 beside the map; otherwise a place there would have the tile at the other edge.
int indexOf(int px, int py) {
  // With 10 columns, the place 50, 30 is in column 2 and row 1, so its index is 12. px is tested
  // itself, because -5 / 24 is 0 and would pass as the first column.
  const int column = px / TileMap::tileSize, columns = TileMap::getColumns();
  return px >= 0 && column < columns ? column + py / TileMap::tileSize * columns : -1;
}
bool isInside(const TileMap::Grid& grid, int index) { return index >= 0 && index < grid.size(); }
// The value for outside isn't empty when it is tested as bits: 1000 contains TILE_WATER (0x40),
// for example, but not TILE_GROUND (0x2).
int valueAt(const TileMap::Grid& grid, int index) { return isInside(grid, index) ? grid[index] : TileMap::outside; }

bool isFree(int px, int py) {
  // Two calls, because hasTileBits() with both bits would be true only for a tile that has both.
  return !TileMap::hasTileBits(px, py, TileMap::TILE_GROUND) && !TileMap::hasTileBits(px, py, TileMap::TILE_SOLID);
}
}  // namespace

namespace TileMap {
Grid& getTiles() { return tab<State>().tiles; }
Grid& getTileBitsArray() { return tab<State>().bits; }

bool hasTileBits(int px, int py, int bits) {
  auto& grid = getTileBitsArray();
  const int index = indexOf(px, py);
  return isInside(grid, index) && (grid[index] & bits) == bits;
}

void setTileBitsAt(int px, int py, int bits) {
  auto& grid = getTileBitsArray();
  if (const int index = indexOf(px, py); isInside(grid, index)) grid[index] |= bits;
}

void clearTileBitsAt(int px, int py, int bits) {
  auto& grid = getTileBitsArray();
  if (const int index = indexOf(px, py); isInside(grid, index)) grid[index] &= ~bits;
}

// The column isn't checked: one equal to getColumns() reads the first tile of the next row.
int tileBitsAtTile(int column, int row) { return valueAt(getTileBitsArray(), column + row * getColumns()); }
int tileAt(int column, int row) { return valueAt(getTiles(), column + row * getColumns()); }
int snapToTileX(int v) { return v / tileSize * tileSize; }
int snapToTileY(int v) { return v / tileSize * tileSize; }

bool findStandPoint(int x, int y, int& standX, int& standY) {
  const int top = snapToTileY(y);
  auto take = [&](int px, int py) {
    if (!hasTileBits(px, py, TILE_GROUND)) return false;
    standX = px;
    standY = py;
    return true;
  };
  if (take(x, top)) return true;
  // Searches five rows from y's tile downwards, and in each of them five places from left to
  // right. So the highest ground wins, and in a row the leftmost, not the nearest. For x = 100 and
  // y = 130 the rows are at 120 to 216 and the places at 52 to 148. The outermost columns are left
  // out.
  for (int py = top; py <= top + 4 * tileSize && py < getPixelHeight(); py += tileSize)
    for (int px = x - 2 * tileSize; px <= x + 2 * tileSize; px += tileSize)
      if (px > tileSize && px < getPixelWidth() - tileSize && take(px, py)) return true;
  return false;
}

int findFreeStandY(int x, int y) {
  // Tests the body, 16 pixels above the feet, and not the ground that the character stands on.
  if (isFree(x, y - 16)) return y;
  const int top = snapToTileY(y);
  for (int k = 0; k < 9; k++)
    if (const int above = top - tileSize * (k + 1); above >= 1 && isFree(x, above)) return above + tileSize;
  for (int k = 0; k < 4; k++)
    if (const int below = top + tileSize * (k + 1); below < getPixelHeight() && isFree(x, below)) return below;
  return top;
}

int medianGroundY() {
  std::vector<int> surfaces;
  for (int column = 0; column < getColumns(); column++) {
    // The test for row >= 0 also ends the climb below, at the top of the map or in a column
    // without ground.
    const auto isGround = [&](int row) { return row >= 0 && (tileBitsAtTile(column, row) & TILE_GROUND) != 0; };
    int row = getRows() - 1;
    while (row >= 0 && !isGround(row)) row--;  // search from below, because ground further up can be a plank or a roof
    while (isGround(row - 1)) row--;
    if (row >= 0) surfaces.push_back(row * tileSize);
  }
  if (surfaces.empty()) return getPixelHeight();
  // With an even number of columns this is the lower of the two middle places on the map, as y
  // grows downwards: of 4 heights, the third smallest.
  const auto middle = surfaces.begin() + std::ptrdiff_t(surfaces.size() / 2);
  std::ranges::nth_element(surfaces, middle);
  return *middle;
}
}  // namespace TileMap
