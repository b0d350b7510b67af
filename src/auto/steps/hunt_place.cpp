#include "auto/steps/hunt_place.h"

#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/PlayerAsked.h"
#include "auto/modes/TanSat.h"
#include "auto/steps/AutoTrainMap.h"
#include "auto/steps/PartyHunt.h"
#include "game/fight/auto_rules.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "tabs/tab.h"

namespace {
constexpr int zoneMs = 15000;

struct Chosen {
  int zone = -1;
  std::int64_t until = 0;
};

AutoStep::Result settle() {
  auto& chosen = tab<Chosen>();
  if (steadyMs() >= chosen.until || chosen.zone != TileMap::getZoneId()) return AutoStep::GoOn;
  chosen.until = 0;
  const auto mode = Handle::GetRunning<Auto>();
  if (!mode || (mode->mapId >= 0 && mode->mapId != TileMap::getMapId())) return AutoStep::GoOn;
  if (PartyHunt::IsFollowing()) return BeginErrand(), AutoStep::GoOn;
  mode->zoneId = chosen.zone;
  TanSat::TakeZone();
  PartyHunt::TakePlace(Place::here());
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::OrderedMove, "chosen zone", settle);
}  // namespace

bool Place::isHere() const { return map == TileMap::getMapId() && (zone < 0 || zone == TileMap::getZoneId()); }

Place Place::here() { return {TileMap::getMapId(), TileMap::getZoneId()}; }

Place leaveHunt() {
  PartyHunt::HoldPlace();
  const auto mode = Handle::GetRunning<Auto>();
  const bool hasHome = mode && !isAtTasks() && mode->mapId >= 0;
  const auto here = Place::here();
  if (!hasHome || (mode->mapId == here.map && mode->zoneId < 0)) return here;
  return {mode->mapId, mode->zoneId};
}

bool isAtTasks() {
  const auto mode = Handle::GetRunning<Auto>();
  return mode && mode->KnowsItsWay();
}

// By tasks or by the leader of its group: what its player does meanwhile is an errand.
static bool isLedElsewhere() { return PartyHunt::IsFollowing() || isAtTasks(); }

void settleHere() {
  if (!isHuntingGround(TileMap::getMapId()) || isLedElsewhere()) return BeginErrand();
  TanSat::Settle(TileMap::getMapId());
  PartyHunt::TakePlace(Place::here());
  AutoTrainMap::TellOfReturn();
}

void settleThere(int map) {
  if (map < 0 || !isHuntingGround(map) || isLedElsewhere()) return;
  TanSat::Settle(map);
  PartyHunt::TakePlace({map, TileMap::getZoneId()});
}

std::optional<Place> groundLeft() {
  if (isHuntingGround(TileMap::getMapId())) return {};
  const auto hunt = isAtTasks() ? Handle::GetPausedHunt() : Handle::GetRunning<Auto>();
  if (!hunt || hunt->mapId < 0) return {};
  return Place{hunt->mapId, hunt->zoneId};
}

bool isHuntingGround(int map) { return !TileMap::isVillageMap(map) && !TileMap::isSchoolMap(map); }

void awaitZone(int zone) {
  ClientAutoFlow::ResetGate();
  tab<Chosen>() = {zone, steadyMs() + zoneMs};
}
