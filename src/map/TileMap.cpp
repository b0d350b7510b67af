#include "map/TileMap.h"

#include <map>

#include "app/GameCanvas.h"
#include "app/Main.h"
#include "base/guard.h"
#include "base/text.h"
#include "map/ambience.h"
#include "map/map_image.h"
#include "map/tile_images.h"
#include "map/tile_kinds.h"
#include "map/tiles.h"
#include "port/port.h"
#include "world/Char.h"

namespace {
struct State {
  MAP_STATE(TAB_FIELD)
  MyVector<Waypoint> waypoints;
  std::unordered_set<int> serverGround;
};

struct Template {
  int columns = 0, rows = 0;
  TileMap::Grid tiles;
};

// A width, a height and the tiles; empty when it is none.
Template readTemplate(int mapId) {
  const auto path = text(Main::res, "/map/", mapId);
  const auto file = port::get().store.resource(path);
  if (!file) return {};
  const int columns = file->size() > 0 ? (*file)[0] : 0, rows = file->size() > 1 ? (*file)[1] : 0;
  if (columns == 0 || rows == 0 || int(file->size()) - 2 < columns * rows) {
    logError(text("Invalid map template: ", path));
    return {};
  }
  return {columns, rows, TileMap::Grid(file->begin() + 2, file->begin() + 2 + columns * rows)};
}

// Water lies deep when what is above it does.
void typeTiles(int tileset) {
  const auto& tiles = TileMap::getTiles();
  auto& bits = TileMap::getTileBitsArray();
  const auto& ground = TileMap::getServerGroundTiles();
  const int columns = TileMap::getColumns();
  for (int i = 0; i < columns * TileMap::getRows(); i++) {
    bits[i] |= TileMap::kindOf(tileset, tiles[i]);
    if (ground.contains(i)) bits[i] |= TileMap::TILE_GROUND;
    const bool isBelowDeep = i >= columns && (bits[i - columns] & TileMap::TILE_DEEP);
    if (isBelowDeep && (bits[i] & TileMap::TILE_WATER) && tileset <= 3) bits[i] |= TileMap::TILE_DEEP;
    if (const int fill = TileMap::bottomImageOf(tileset, tiles[i]); fill >= 0) TileMap::setBottomFillImage(fill);
  }
  if (TileMap::getMapId() == 64) TileMap::setBottomFillImage(115);
}
}  // namespace

namespace TileMap {
MAP_STATE(TAB_DEFINE)
MyVector<Waypoint>& getWaypoints() { return tab<State>().waypoints; }
std::unordered_set<int>& getServerGroundTiles() { return tab<State>().serverGround; }

bool loadMapTemplate(int mapId) {
  static std::map<int, Template> known;
  if (!known.contains(mapId)) {
    auto read = readTemplate(mapId);
    if (read.columns == 0) return false;
    known[mapId] = std::move(read);
  }
  const auto& found = known[mapId];
  setColumns(found.columns);
  setRows(found.rows);
  getTiles() = found.tiles;
  getTileBitsArray() = Grid(found.tiles.size());
  return true;
}

void loadMap(int tileset) {
  setPixelWidth(getColumns() * tileSize);
  setPixelHeight(getRows() * tileSize);
  guard("map tiles", [&] { typeTiles(tileset); });
  guard("tile pictures", loadTileImages);
  guard("map picture", refreshMapImage);
  guard("weather", startWeather);
  guard("water", rebuildWaterPositions);
}

void finishMapLoad() {
  const int tiles = getColumns() * getRows();
  if (tiles <= 0 || getTiles().size() < tiles || getTileBitsArray().size() < tiles) return;
  GameCanvas::setLoading(false);
  Char::setMapChangeRequested(false);
  Char::setMapLoading(false);
}
}  // namespace TileMap
