/*
 * Both classes remember the map they were asked on, so that calls repeated each tick continue one
 * attempt instead of starting afresh.
 */
#include "auto/steps/Trip.h"

#include "auto/Handle.h"
#include "game/fight/loot_walk.h"
#include "map/TileMap.h"
#include "map/travel.h"

bool Trip::goTo(int map) {
  constexpr int restMs = 60000;
  const int here = TileMap::getMapId();
  // Another target or another current map ends the rest at once.
  if (map == target_ && here == from_ && steadyMs() < restUntil_) return false;
  if (TileMap::travelTo(map) != TileMap::Travel::NoWay) return true;
  target_ = map;
  from_ = here;
  restUntil_ = steadyMs() + restMs;
  return false;
}

bool WayBack::goTo(int map) {
  constexpr int mostDeaths = 5;
  if (TileMap::getMapId() != from_) *this = {}, from_ = TileMap::getMapId();
  // While a hut pick is active, no death is spent.
  if (GameScr::isHutPickActive() || TileMap::travelTo(map) != TileMap::Travel::NoWay) return true;
  if (deaths_++ >= mostDeaths) return false;
  Handle::Suicide();
  return true;
}
