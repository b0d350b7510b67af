#pragma once
// The tile map of the map the running TAB's character stands in: its grid, what every tile is, its exits. Positions are
// map pixels, y grows downward; a tile is 24 x 24. Tile queries, painting, the minimap, ambience and travel have
// headers of their own.
#include <string>
#include <unordered_set>

#include "base/MyVector.h"
#include "base/array.h"
#include "tabs/tab.h"

class myReader;

// A map exit. Its place in the list is its door number.
class Waypoint : public Object {
 public:
  Waypoint(int minX, int minY, int maxX, int maxY) : minX(minX), minY(minY), maxX(maxX), maxY(maxY) {}
  int minX, minY, maxX, maxY;
};

namespace TileMap {
constexpr int tileSize = 24;
constexpr int minimapTileSize = 2;

enum Tile : int {
  TILE_NONE = 0,
  TILE_GROUND = 0x2,      // stood on and landed on
  TILE_WALL_LEFT = 0x4,   // blocks who moves right into it
  TILE_WALL_RIGHT = 0x8,  // blocks who moves left into it
  TILE_PARALLAX = 0x10,
  TILE_FALL = 0x20,  // falling water
  TILE_WATER = 0x40,
  TILE_FALL_TOP = 0x80,
  TILE_FRONT = 0x100,   // painted over the actors
  TILE_SAG = 0x200,     // a plank under somebody's feet
  TILE_BRIDGE = 0x400,  // a plank that sags
  TILE_DEADLY = 0x800,
  TILE_DEEP = 0x1000,  // below the water surface
  TILE_CEILING = 0x2000,
  TILE_SOLID = 0x4000,
  TILE_EXTRA1 = 0x8000,
  TILE_EXTRA2 = 0x10000,
  TILE_EXTRA3 = 0x20000,
  TILE_EXTRA4 = 0x40000,
  TILE_EXTRA5 = 0x80000
};

#define MAP_STATE(ROW)                                                                                          \
  ROW(int, getMapId, setMapId, mapId, 0)                                                                        \
  ROW(int, getZoneId, setZoneId, zoneId, 0)                                                                     \
  ROW(int, getBgId, setBgId, bgId, 0)                                                                           \
  ROW(int, getMapType, setMapType, mapType, 0)                                                                  \
  ROW(int, getTileset, setTileset, tileset, 0) /* 1-5 */                                                        \
  ROW(int, getColumns, setColumns, columns, 0)                                                                  \
  ROW(int, getRows, setRows, rows, 0)                                                                           \
  ROW(int, getPixelWidth, setPixelWidth, pixelWidth, 0)                                                         \
  ROW(int, getPixelHeight, setPixelHeight, pixelHeight, 0)                                                      \
  ROW(int, getBottomFillImage, setBottomFillImage, bottomFillImage, 0) /* below the last row, see painting.h */ \
  ROW(std::string, getMapName, setMapName, mapName, "")                                                         \
  ROW(std::string, getMapNameOrNull, setMapNameOrNull, notice, "") /* of the server, for the map's stay */
MAP_STATE(TAB_DECLARE)

MyVector<Waypoint>& getWaypoints();
std::unordered_set<int>& getServerGroundTiles();  // grid indexes that can be stood on, whatever lies there
inline Array<std::string> mapNames;               // by map id, from the game data

// Entering a map, in this order.
bool loadMapTemplate(int mapId);     // its grid from the resources; false: they have no such map, or a damaged one
void readMapTemplate(myReader& in);  // or from the server; throws and changes nothing when it is damaged
void loadMap(int tileset);           // what its tiles are, and their pictures
void finishMapLoad();
}  // namespace TileMap
