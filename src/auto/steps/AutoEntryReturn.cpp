#include "auto/steps/AutoEntryReturn.h"

#include <optional>

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/Auto.h"
#include "auto/AutoRecovery.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/craft/AutoStoneRefine.h"
#include "auto/steps/PartyHunt.h"
#include "auto/steps/hunt_place.h"
#include "base/text.h"
#include "game/fight/auto_rules.h"
#include "map/ClientRegionTravel.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "requests/Service.h"

namespace {
constexpr int mostZoneRequests = 10;  // it may be full for long

struct Entry {
  Ref<Auto> owner;
  Place place;
};
struct State {
  std::optional<Entry> entry;
  int zoneRequests = 0;
  std::int64_t nextZoneRequest = 0;
};

bool isStillWanted(const Entry& e) {
  const bool isWarOver =
      ClientRegionTravel::isClanWarMap(e.place.map) && !ClientRegionTravel::isClanWarMap(TileMap::getMapId());
  const bool isSentElsewhere = e.owner && e.owner->mapId >= 0 && e.owner->mapId != e.place.map;
  const bool isByHand = !e.owner && TileMap::isWalkedByHand();
  return AdvancedAuto::IsAnyAutoActive() && !PartyHunt::IsActive() && e.owner == Handle::GetRunning<Auto>() &&
         !isWarOver && !isByHand && !isSentElsewhere;
}

AutoStep::Result comeBack() {
  auto& s = tab<State>();
  if (!s.entry || AutoStoneRefine::IsBusy()) return AutoStep::GoOn;
  const auto [mode, place] = *s.entry;
  const int map = place.map;
  if (place.isHere() && AutoRecovery::IsWakingUp()) return AutoStep::GoOn;
  const bool isThere = place.isHere() || (map == TileMap::getMapId() && s.zoneRequests == mostZoneRequests);
  if (isThere || !ClientSettings::getPreferences().ReMap || !isStillWanted(*s.entry)) {
    AutoEntryReturn::Disarm();
    return AutoStep::GoOn;
  }
  if (map != TileMap::getMapId()) {
    if (TileMap::travelTo(map) != TileMap::Travel::NoWay) return AutoStep::Hold;
    if (mode && mode->GoHome()) {
      s.entry->place = {mode->mapId, -1};
      return AutoStep::Hold;
    }
    Handle::NoteWait(text("chưa có đường về map ", map, AdvancedAuto::MissingPassTo(map)));
    const bool stays = ClientSettings::getPreferences().TrainMapEnabled ||  // it trains where it can
                       ClientRegionTravel::leadsTo(TileMap::getMapId());    // and whoever a pass has taken away
    if (stays) AutoEntryReturn::Disarm();
    return AutoStep::GoOn;
  }
  if (steadyMs() >= s.nextZoneRequest) {
    s.nextZoneRequest = steadyMs() + ClientAutoFlow::fullZoneMs;
    s.zoneRequests++;
    Service::GetCurrent()->changeZone(place.zone);
  }
  return AutoStep::Hold;
}
const AutoStep step(AutoStep::EntryReturn, "return to where it died", comeBack);
}  // namespace

void AutoEntryReturn::NoteDeath() {
  const auto mode = Handle::GetRunning<Auto>();
  const auto place = leaveHunt();
  const bool isBroughtBack = PartyHunt::IsActive() || AutoStoneRefine::IsBusy() || isAtTasks();
  if (isBroughtBack || TileMap::isSpecialAreaMap(TileMap::getMapId())) return;
  TileMap::stopTravel();
  auto& s = tab<State>();
  const bool diedOnTheWay = s.entry && s.entry->owner == mode;
  if (!diedOnTheWay) s.entry = Entry{mode, place};
  s.zoneRequests = 0;
}

namespace AutoEntryReturn {
bool IsReturning() { return tab<State>().entry.has_value(); }

void Disarm() {
  auto& entry = tab<State>().entry;
  if (entry && TileMap::getTravelTarget() == entry->place.map) TileMap::stopTravel();
  entry.reset();
}
}  // namespace AutoEntryReturn
