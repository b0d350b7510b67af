#include "map/TileMap.h"

namespace {
struct State {
  MAP_STATE(TAB_FIELD)
  MyVector<Waypoint> waypoints;
};
}  // namespace

namespace TileMap {
MAP_STATE(TAB_DEFINE)
MyVector<Waypoint>& getWaypoints() { return tab<State>().waypoints; }
}  // namespace TileMap
