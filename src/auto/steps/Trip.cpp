#include "auto/steps/Trip.h"

#include "base/environment.h"
#include "map/TileMap.h"
#include "map/travel.h"

bool Trip::goTo(int map) {
  constexpr int restMs = 60000;
  const int here = TileMap::getMapId();
  if (map == target_ && here == from_ && steadyMs() < restUntil_) return false;
  if (TileMap::travelTo(map) != TileMap::Travel::NoWay) return true;
  target_ = map;
  from_ = here;
  restUntil_ = steadyMs() + restMs;
  return false;
}
