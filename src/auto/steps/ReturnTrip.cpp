/*
 * Allows five tries at dying on one map and then gives up; arriving on another map restarts the
 * count.
 */
#include "auto/steps/ReturnTrip.h"

#include "auto/Handle.h"
#include "auto/travel.h"
#include "tiles/TileMap.h"

bool ReturnTrip::goTo(int map) {
  constexpr int mostDeaths = 5;
  if (TileMap::getMapId() != from_) *this = {}, from_ = TileMap::getMapId();
  if (TileMap::travelTo(map) != TileMap::Travel::NoWay) return true;
  if (deaths_++ >= mostDeaths) return false;
  Handle::Suicide();
  return true;
}
