// Who fights by the fire key alone comes back to where it died. A mode knows its own home.
#include "auto/steps/AutoEntryReturn.h"

#include <optional>

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoRecovery.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/steps/full_zone.h"
#include "auto/steps/hunt_place.h"
#include "map/ClientRegionTravel.h"
#include "map/TileMap.h"
#include "map/travel.h"
#include "requests/Service.h"

namespace {
// A set entry means that a return is under way; Disarm() empties it.
struct State {
  std::optional<Place> entry;
  std::int64_t nextZoneRequest = 0;
};

// A death place on a clan war map is given up once the character is on a map of another kind.
bool isWanted(const Place& place) {
  const bool isWarOver =
      ClientRegionTravel::isClanWarMap(place.map) && !ClientRegionTravel::isClanWarMap(TileMap::getMapId());
  return ClientSettings::getPreferences().ReMap && AdvancedAuto::IsAnyAutoActive() && !Handle::GetRunning<Auto>() &&
         !TileMap::isWalkedByHand() && !isWarOver;
}

AutoStep::Result comeBack() {
  auto& s = tab<State>();
  // While the character wakes up at the place itself, the entry is kept.
  if (!s.entry || (s.entry->isHere() && AutoRecovery::IsWakingUp())) return AutoStep::GoOn;
  const auto place = *s.entry;
  const bool isOnItsMap = place.map == TileMap::getMapId();
  // On the right map only the zone can still be wrong. Elsewhere isWanted() comes first, so that
  // no travel starts for an unwanted return.
  const bool canGoOn = isOnItsMap ? !place.isHere() && isWorthWaitingFor(place.map, place.zone)
                                  : isWanted(place) && TileMap::travelTo(place.map) != TileMap::Travel::NoWay;
  // Arrival ends here too: isHere() makes canGoOn false.
  if (!isWanted(place) || !canGoOn) {
    AutoEntryReturn::Disarm();
    return AutoStep::GoOn;
  }
  if (isOnItsMap && steadyMs() >= s.nextZoneRequest) {
    s.nextZoneRequest = steadyMs() + ClientAutoFlow::fullZoneMs;
    Service::GetCurrent()->changeZone(place.zone);
  }
  return AutoStep::Hold;
}
const AutoStep step(AutoStep::EntryReturn, "return to where it died", comeBack);
}  // namespace

void AutoEntryReturn::NoteDeath() {
  TileMap::stopTravel();
  auto& entry = tab<State>().entry;
  // The first place counts: dying again on the way back doesn't replace it.
  if (!Handle::GetRunning<Auto>() && !entry) entry = Place::here();
}

namespace AutoEntryReturn {
bool IsReturning() { return tab<State>().entry.has_value(); }

void Disarm() {
  // Stops travel only if a return was under way, so other journeys go on.
  if (std::exchange(tab<State>().entry, {})) TileMap::stopTravel();
}
}  // namespace AutoEntryReturn
