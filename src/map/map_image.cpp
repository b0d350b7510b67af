#include "map/map_image.h"

#include <algorithm>

#include "map/tile_images.h"
#include "platform/Image.h"
#include "platform/mGraphics.h"
#include "port/port.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"

namespace {
using namespace TileMap;
constexpr int limitMs = 5000;  // after this time, the map is drawn without the pictures that are still missing
constexpr port::Color sky{0, 0, 0};

struct State {
  Ref<Image> image;
  Grid tiles;  // the tiles that the picture shows
  int tileset = 0, columns = 0;
  int version = 0;
};

bool isDone(const TileImages& cells, const std::array<bool, tileImageCount>& used) {
  for (int i = 0; i < tileImageCount; i++)
    if (used[std::size_t(i)] && !cells.isDone(i)) return false;
  return true;
}

void putCell(port::Bitmap& picture, const port::Bitmap& cell, int x, int y) {
  for (int row = 0; row < cell.size.h; row++)
    std::copy_n(cell.px.begin() + row * cell.size.w, cell.size.w, picture.px.begin() + (y + row) * picture.size.w + x);
}

Ref<Image> draw(const State& s, const TileImages& images) {
  const int edge = minimapTileSize * mGraphics::zoomLevel, rows = s.tiles.size() / s.columns;
  std::array<port::Bitmap, tileImageCount> cells;
  for (int i = 0; i < tileImageCount; i++)
    if (const auto& image = images.get(i); image && image->widthPx == edge && image->heightPx == edge)
      cells[std::size_t(i)] = image->pixels();
  port::Bitmap picture{{edge * s.columns, edge * rows}, {}};
  picture.px.assign(std::size_t(picture.size.w) * std::size_t(picture.size.h), sky);
  for (int i = 0; i < s.tiles.size(); i++)
    if (const int id = s.tiles[i]; id >= 1 && id <= tileImageCount)
      putCell(picture, cells[std::size_t(id - 1)], i % s.columns * edge, i / s.columns * edge);
  return Image::fromPixels(picture);
}

// Draws the map as soon as the pictures of its tiles are loaded, or after limitMs. Stops if State::version changes,
// because then a newer call draws the map.
Routine drawWhenReady(int version) {
  auto& s = tab<State>();
  auto& cells = minimapCells(s.tileset);
  const auto used = usedTiles();
  for (int i = 0; i < tileImageCount; i++)
    if (used[std::size_t(i)]) cells.load(i, -1);
  co_await until([&] { return s.version != version || isDone(cells, used); }, limitMs);
  if (s.version == version) s.image = draw(s, cells);
}
}  // namespace

namespace TileMap {
Ref<Image> getMapImage() { return tab<State>().image; }

void refreshMapImage() {
  auto& s = tab<State>();
  if (s.image && s.tileset == getTileset() && s.columns == getColumns() && s.tiles == getTiles()) return;
  s = {nullptr, getTiles(), getTileset(), getColumns(), s.version + 1};
  if (s.columns > 0 && s.tiles.size() == s.columns * getRows()) start(drawWhenReady(s.version));
}
}  // namespace TileMap
