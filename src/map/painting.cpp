#include "map/painting.h"

#include <algorithm>

#include "map/tile_images.h"
#include "platform/mGraphics.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "ui/GameCanvas.h"
#include "ui/HudImage.h"
#include "world/camera.h"

namespace {
using namespace TileMap;
HudImage fall{"/t/wtf"}, fallTop{"/t/twtf"}, surface{"/t/wts"}, surfaceOfTileset4{"/t/wts1"};
constexpr int rowsBelowMap = 4;

struct Cell {
  int id = 0, bits = 0;
  bool has(int any) const { return bits & any; }
};

// The map while one frame is painted. If the window shows more than the map, the tiles at the edge are repeated beside
// and above the map.
struct Scene {
  explicit Scene(mGraphics& g) : g(g) {}
  mGraphics& g;
  const int tileset = getTileset(), columns = getColumns(), rows = getRows();
  const Grid &tiles = getTiles(), &bits = getTileBitsArray();
  const TileImages& images = tileImages(tileset);
  const int tick = GameCanvas::gameTick;

  Cell at(int column, int row) const {
    if (columns <= 0 || row >= rows) return {};
    const int i = std::clamp(column, 0, columns - 1) + std::max(0, row) * columns;
    return {tiles[i], bits[i]};
  }
  void image(int index, int column, int row) const {
    g.drawImage(images.get(index), column * tileSize, row * tileSize);
  }
  void strip(HudImage& strip, int frame, int column, int row) const {
    g.drawRegion(strip, 0, frame * tileSize, tileSize, tileSize, 0, column * tileSize, row * tileSize, 0);
  }
  void fastFall(int column, int row) const { strip(fall, tick % 4, column, row); }
  void slowFall(int column, int row) const { strip(fall, tick % 8 / 2, column, row); }
  void slowFallTop(int column, int row) const { strip(fallTop, tick % 8 / 2, column, row); }
  void waterSurface(int column, int row) const {
    strip(tileset == 4 ? surfaceOfTileset4 : surface, tick % 8 / 4, column, row);
  }
  template <class F>
  void forEachVisible(F draw) const {
    const int firstRow = GameScr::getTileStartY(), endRow = GameScr::getTileEndY(), end = GameScr::getTileEndX();
    for (int column = GameScr::getTileStartX(); column < end; column++)
      for (int row = firstRow; row < endRow; row++) draw(column, row);
  }
};

// ---- The picture behind water. It continues the ground above, so it depends on the tiles there. -1: none.
int bedOfTileset2(int above, int twoAbove) {
  if (above == 55) return 54;
  if (above != 19 && above != 35) return above > 39 ? 110 : 21;
  return twoAbove == 55 ? 54 : twoAbove > 39 ? twoAbove : 21;
}
int bedOfTileset3(int above, int twoAbove) {
  const int ground = above == 25 ? twoAbove : above;
  return ground == 45 ? 43 : ground - 1;
}
int bedOfTileset4(int above) {
  switch (above) {
    case 0:
    case 13:
    case 14:
    case 20:
    case 21:
    case 22:
    case 24:
    case 25: return -1;
    case 6: return 7;
    case 16:
    case 19:
    case 23: return 17;
    case 45:
    case 52:
    case 53: return 56;
    default: return above - 1;
  }
}
int bedImage(const Scene& s, int column, int row) {
  const int above = s.at(column, row - 1).id, twoAbove = s.at(column, row - 2).id;
  switch (s.tileset) {
    case 2: return bedOfTileset2(above, twoAbove);
    case 3: return bedOfTileset3(above, twoAbove);
    case 4: return bedOfTileset4(above);
    default: return 21;
  }
}

// Paints a waterfall, or the bed below other water; paintFrontTile() paints the surface. True if paintBack() has
// nothing else to paint on this tile.
bool paintWater(const Scene& s, const Cell& cell, int column, int row) {
  if (s.tileset == 4 && cell.has(TILE_WATER)) return s.image(bedImage(s, column, row), column, row), true;
  if (s.tileset < 1 || s.tileset > 3) return false;
  if (cell.has(TILE_FALL)) return s.tileset == 1 ? s.fastFall(column, row) : s.slowFall(column, row), true;
  if (s.tileset == 2 && cell.id == 134) return s.image(132, column, row), true;
  if (s.tileset != 1 && cell.has(TILE_FALL_TOP)) return s.slowFallTop(column, row), true;
  if (!cell.has(TILE_WATER | TILE_DEADLY)) return false;
  const auto above = s.at(column, row - 1);
  if (above.has(TILE_FALL)) return s.fastFall(column, row), true;
  if (above.has(TILE_DEEP)) return s.image(bedImage(s, column, row), column, row), true;
  return false;
}

// Paints a tile that looks far away: when the camera moves, such a tile moves less than the others.
void paintFar(const Scene& s, const Cell& cell, int column, int row) {
  const int centre = GameScr::getCameraX() + GameScr::viewHalfWidth;
  const int x = centre + (column * tileSize - centre) * 22 / 24;
  s.g.drawImage(s.images.get(cell.id - 1), x, row * tileSize);
}

void paintBack(const Scene& s, int column, int row) {
  const auto cell = s.at(column, row);
  if (cell.has(TILE_FRONT) || paintWater(s, cell, column, row)) return;
  if (cell.has(TILE_PARALLAX)) return paintFar(s, cell, column, row);
  s.image(cell.id - 1, column, row);
  if (cell.has(TILE_SAG)) s.g.drawImage(s.images.get(cell.id - 1), column * tileSize, row * tileSize + 1);
}

void paintFrontTile(const Scene& s, int column, int row) {
  const auto cell = s.at(column, row);
  if (cell.has(TILE_WATER)) s.waterSurface(column, row);
  if (cell.has(TILE_FRONT)) s.image(cell.id - 1, column, row);
}

// Fills the last row of the map, and the space below the map, with pictures that continue the row above.
void paintBelowMap(const Scene& s) {
  if (GameScr::getTileEndY() - 1 < s.rows - 2) return;
  for (int column = GameScr::getTileStartX(); column < GameScr::getTileEndX(); column++) {
    const auto last = s.at(column, s.rows - 2);
    const int image = last.has(TILE_GROUND | TILE_WATER) ? getBottomFillImage() : last.id - 1;
    for (int row = s.rows - 1; row < s.rows - 1 + rowsBelowMap; row++)
      last.has(TILE_FALL) ? s.fastFall(column, row) : s.image(image, column, row);
  }
}

void paintFrontLayer(const Scene& s) {
  s.forEachVisible([&](int column, int row) { paintFrontTile(s, column, row); });
  paintBelowMap(s);
}
}  // namespace

namespace TileMap {
void paintTiles(mGraphics& g) {
  const Scene scene(g);
  scene.forEachVisible([&](int column, int row) { paintBack(scene, column, row); });
  // With reduced graphics there is only one layer, so paint all tiles now.
  if (GameCanvas::isReduced()) paintFrontLayer(scene);
}

void paintFront(mGraphics& g) {
  if (!GameCanvas::isReduced()) paintFrontLayer(Scene(g));
}
}  // namespace TileMap
