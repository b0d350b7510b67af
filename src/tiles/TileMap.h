#pragma once
// The map that the current account's character is on: its tiles, what each tile is, and the exits. Positions are in
// pixels of the map, and y grows downwards. A tile has 24 x 24 pixels. Functions that tell what is at a place are in
// tiles.h. Painting, the minimap, sounds and routes are in the folder map.
#include <string>
#include <unordered_set>

#include "base/MyVector.h"
#include "base/array.h"
#include "tabs/tab.h"

class myReader;

// An exit of the map. Its index in getWaypoints() is its door number.
class Waypoint : public Object {
 public:
  Waypoint(int minX, int minY, int maxX, int maxY) : minX(minX), minY(minY), maxX(maxX), maxY(maxY) {}
  int minX, minY, maxX, maxY;
};

namespace TileMap {
constexpr int tileSize = 24;

enum Tile : int {
  TILE_NONE = 0,
  TILE_GROUND = 0x2,      // characters can stand on it
  TILE_WALL_LEFT = 0x4,   // stops characters that move to the right
  TILE_WALL_RIGHT = 0x8,  // stops characters that move to the left
  TILE_PARALLAX = 0x10,
  TILE_FALL = 0x20,  // falling water
  TILE_WATER = 0x40,
  TILE_FALL_TOP = 0x80,
  TILE_FRONT = 0x100,   // painted in front of the characters
  TILE_SAG = 0x200,     // set while a character stands on a TILE_BRIDGE, which is then painted lower
  TILE_BRIDGE = 0x400,  // a plank of a bridge
  TILE_DEADLY = 0x800,
  TILE_DEEP = 0x1000,  // water below this tile has ground behind it, see bedImage() in map/painting.cpp
  TILE_CEILING = 0x2000,
  TILE_SOLID = 0x4000,
  TILE_EXTRA1 = 0x8000,  // this and the following bits are set, but not used
  TILE_EXTRA2 = 0x10000,
  TILE_EXTRA3 = 0x20000,
  TILE_EXTRA4 = 0x40000,
  TILE_EXTRA5 = 0x80000
};

#define MAP_STATE(ROW)                                                                                     \
  ROW(int, getMapId, setMapId, mapId, 0)                                                                   \
  ROW(int, getZoneId, setZoneId, zoneId, 0)                                                                \
  ROW(int, getBgId, setBgId, bgId, 0)                                                                      \
  ROW(int, getMapType, setMapType, mapType, 0)                                                             \
  ROW(int, getTileset, setTileset, tileset, 0) /* 1 to 6; tileset 6 has no ground */                       \
  ROW(int, getColumns, setColumns, columns, 0)                                                             \
  ROW(int, getRows, setRows, rows, 0)                                                                      \
  ROW(int, getPixelWidth, setPixelWidth, pixelWidth, 0)                                                    \
  ROW(int, getPixelHeight, setPixelHeight, pixelHeight, 0)                                                 \
  ROW(int, getBottomFillImage, setBottomFillImage, bottomFillImage, 0) /* for the last row and below it */ \
  ROW(std::string, getMapName, setMapName, mapName, "")                                                    \
  ROW(std::string, getMapNameOrNull, setMapNameOrNull, notice, "") /* replaces the title of InfoDlg; often "" */
MAP_STATE(TAB_DECLARE)

MyVector<Waypoint>& getWaypoints();
std::unordered_set<int>& getServerGroundTiles();  // indexes of the tiles that the server has made ground
inline Array<std::string> mapNames;               // by map id, from the game data

// To enter a map, call loadMapTemplate() or readMapTemplate(), and then loadMap() (map/loading.h).
bool loadMapTemplate(int mapId);     // loads the tiles from the resources; false: missing or damaged
void readMapTemplate(myReader& in);  // reads the tiles from a message; if it is damaged, throws and changes nothing
void setTileKinds(int tileset);      // for loadMap(): sets what each tile is, and chooses the picture below the map
}  // namespace TileMap
