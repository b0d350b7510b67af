/*
 * Holds the map of the running tab and turns its tile numbers into flags that say how each tile
 * behaves. readMapTemplate() fills the grid and starts a new grid of flags of the same size;
 * loadMap() then derives the pixel size, the flags and the pictures from them. finishMapLoad()
 * comes last and ends the loading state only if both grids cover the whole map.
 */
#include "map/TileMap.h"

#include "base/guard.h"
#include "base/text.h"
#include "map/ambience.h"
#include "map/map_image.h"
#include "map/tile_images.h"
#include "map/tile_kinds.h"
#include "map/tiles.h"
#include "platform/myReader.h"
#include "port/port.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/server_tables.h"

namespace {
const ServerTables shared{TileMap::mapNames};
struct State {
  MAP_STATE(TAB_FIELD)
  MyVector<Waypoint> waypoints;
  std::unordered_set<int> serverGround;
};

// Sets what each tile is, and chooses the picture below the map. In tilesets 1 to 3, water below a TILE_DEEP tile also
// becomes TILE_DEEP.
void setTileKinds(int tileset) {
  const auto& tiles = TileMap::getTiles();
  auto& bits = TileMap::getTileBitsArray();
  const auto& ground = TileMap::getServerGroundTiles();
  const int columns = TileMap::getColumns();
  // Goes row by row, so the tile above is finished before the one below it. With 20 columns, tile
  // 45 looks at tile 25, and depth passes down a column of water one row at a time.
  for (int i = 0; i < columns * TileMap::getRows(); i++) {
    bits[i] |= TileMap::kindOf(tileset, tiles[i]);
    if (ground.contains(i)) bits[i] |= TileMap::TILE_GROUND;
    const bool isBelowDeep = i >= columns && (bits[i - columns] & TileMap::TILE_DEEP);
    if (isBelowDeep && (bits[i] & TileMap::TILE_WATER) && tileset <= 3) bits[i] |= TileMap::TILE_DEEP;
    if (const int fill = TileMap::bottomImageOf(tileset, tiles[i]); fill >= 0) TileMap::setBottomFillImage(fill);
  }
  // Stands after the loop because it must win over a fill that a tile has chosen.
  if (TileMap::getMapId() == 64) TileMap::setBottomFillImage(115);
}
}  // namespace

namespace TileMap {
MAP_STATE(TAB_DEFINE)
MyVector<Waypoint>& getWaypoints() { return tab<State>().waypoints; }
std::unordered_set<int>& getServerGroundTiles() { return tab<State>().serverGround; }

bool loadMapTemplate(int mapId) {
  const auto path = text("res/map/", mapId);
  const auto file = port::get().store.resource(path);
  if (!file) return false;
  myReader in(Bytes(file->begin(), file->end()));
  return guard(text("Invalid map template: ", path), [&] { readMapTemplate(in); });
}

void readMapTemplate(myReader& in) {
  const int columns = in.readUnsignedByte(), rows = in.readUnsignedByte();
  if (columns == 0 || rows == 0) throw std::runtime_error("Map template rỗng");
  // Checked before any setter runs, so a short template leaves the old map whole: 30 x 20 tiles
  // need 600 bytes.
  if (in.available() < columns * rows) throw EndOfData();
  Grid tiles(columns * rows);
  for (int& tile : tiles) tile = in.readUnsignedByte();
  setColumns(columns);
  setRows(rows);
  getTiles() = std::move(tiles);
  // setTileKinds() only adds bits, so no flags of the previous map may remain here.
  getTileBitsArray() = Grid(columns * rows);
}

void loadMap(int tileset) {
  setPixelWidth(getColumns() * tileSize);
  setPixelHeight(getRows() * tileSize);
  guard("map tiles", [&] { setTileKinds(tileset); });
  guard("tile pictures", loadTileImages);
  guard("map picture", refreshMapImage);
  // Looks for falling water in the flags, so it must follow setTileKinds().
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
