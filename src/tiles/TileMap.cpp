/*
 * Holds the state of one tab's map and fills it in two steps. readMapTemplate() reads the size and
 * the tile ids, and loadMapTemplate() feeds it from the resources. setTileKinds() then turns the
 * ids into bits, so the grids, columns and rows must be set before it runs.
 */
#include "tiles/TileMap.h"

#include "base/guard.h"
#include "base/text.h"
#include "platform/myReader.h"
#include "platform/server_tables.h"
#include "port/port.h"
#include "tiles/tile_kinds.h"
#include "tiles/tiles.h"

namespace {
const ServerTables shared{TileMap::mapNames};
struct State {
  MAP_STATE(TAB_FIELD)
  MyVector<Waypoint> waypoints;
  std::unordered_set<int> serverGround;
};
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
  if (in.available() < columns * rows) throw EndOfData();
  // Read into a local grid first, so that an exception leaves the current map as it was.
  Grid tiles(columns * rows);
  for (int& tile : tiles) tile = in.readUnsignedByte();
  setColumns(columns);
  setRows(rows);
  getTiles() = std::move(tiles);
  // setTileKinds() only adds bits, so without a new grid those of the previous map would remain.
  getTileBitsArray() = Grid(columns * rows);
}

// In tilesets 1 to 3, water below a TILE_DEEP tile also becomes TILE_DEEP.
void setTileKinds(int tileset) {
  const auto& tiles = getTiles();
  auto& bits = getTileBitsArray();
  const auto& ground = getServerGroundTiles();
  const int columns = getColumns();
  for (int i = 0; i < columns * getRows(); i++) {
    bits[i] |= kindOf(tileset, tiles[i]);
    if (ground.contains(i)) bits[i] |= TILE_GROUND;
    // The order row by row matters: the tile above is finished already, so depth passes down
    // through stacked water tiles. With 10 columns, tile 25 looks at tile 15.
    const bool isBelowDeep = i >= columns && (bits[i - columns] & TILE_DEEP);
    if (isBelowDeep && (bits[i] & TILE_WATER) && tileset <= 3) bits[i] |= TILE_DEEP;
    // If several tiles choose a picture, the last one in the grid wins.
    if (const int fill = bottomImageOf(tileset, tiles[i]); fill >= 0) setBottomFillImage(fill);
  }
  if (getMapId() == 64) setBottomFillImage(115);
}
}  // namespace TileMap
