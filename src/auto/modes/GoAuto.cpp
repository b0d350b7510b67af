/*
 * Travels to a place on a map and ends when the character has stayed there. Run handles the map
 * and the zone over many ticks, then stepThere moves to the coordinates. A link to a place in a
 * message starts the same mode through the hook.
 */
#include "auto/modes/GoAuto.h"

#include <cstdlib>

#include "auto/Handle.h"
#include "auto/steps/home.h"
#include "auto/travel.h"
#include "base/hook.h"
#include "base/text.h"
#include "social/messages/links.h"
#include "tiles/TileMap.h"
#include "world/characters/Char.h"

namespace {
constexpr int nearX = 10, nearY = 15, stepsToStay = 6, stepMs = 500;
constexpr int anyZone = -2;

void goTo(const TinNhan::Place& place) { Handle::StartAuto(make<GoAuto>(place.map, place.zone, place.x, place.y)); }
const SetHook hook{TinNhan::GoTo, goTo};
}  // namespace

GoAuto::GoAuto(int map, int zone, int x, int y) : x_(x), y_(y) {
  TileMap::forgetClosedWays();
  mapId = map;
  // Any negative zone becomes anyZone, which also skips the check for a full zone in Run.
  zoneId = zone < 0 ? anyZone : zone;
}

std::string GoAuto::ToString() const { return text("Đi đến map ", mapId, ": ", x_, ",", y_); }

// The server may move the character back, so the character only counts as arrived after several ticks at the goal.
void GoAuto::stepThere() {
  const auto own = Char::ownChar();
  if (std::abs(own->x - x_) > nearX || std::abs(own->y - y_) > nearY) {
    // The ticks must be consecutive: leaving the goal once starts the count again.
    stepsThere_ = 0;
    const auto next = tries_.next(stepMs);
    if (next == RetryLimit::GiveUp) return Handle::Finish("Không tới được chỗ đó.");
    if (next == RetryLimit::Ask && !Char::stepTo(x_, y_)) Handle::Finish("");  // the place is outside the map
    return;
  }
  // The sixth tick in a row at the goal counts as arrival.
  if (++stepsThere_ < stepsToStay) return;
  Handle::Finish("");
  makeThisMapHome();
  Handle::Notify(text("Đã tới: ", x_, ",", y_));
}

void GoAuto::Run() {
  if (mapId != TileMap::getMapId() && TileMap::travelTo(mapId) == TileMap::Travel::NoWay) return Handle::Finish("");
  if (!Go(mapId, zoneId)) return;
  // Go has finished, yet the zone is another one, so the wanted zone is taken to be full.
  const bool isShutOut = zoneId >= 0 && zoneId != TileMap::getZoneId();
  isShutOut ? Handle::Finish(text("Khu ", zoneId, " đã đầy.")) : stepThere();
}
