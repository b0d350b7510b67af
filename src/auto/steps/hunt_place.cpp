/*
 * Keeps the running mode's map and zone in line with what the player asks for. A chosen zone is
 * first only noted for the TAB, and the step takes it over once the character is there. A new map
 * is taken over at once, unless tasks or a group leader direct the character.
 */
#include "auto/steps/hunt_place.h"

#include "auto/Auto.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/PlayerAtIt.h"
#include "auto/modes/TanSat.h"
#include "auto/steps/AutoTrainMap.h"
#include "auto/steps/HuntAuto.h"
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
  // Until the character is in the chosen zone the request stays open, but after 15 s it lapses, so
  // entering that zone later changes nothing.
  if (steadyMs() >= chosen.until || chosen.zone != TileMap::getZoneId()) return AutoStep::GoOn;
  // Cleared before the checks below, so a request is used up even if the mode can't take the zone.
  chosen.until = 0;
  const auto mode = Handle::GetRunning<Auto>();
  if (!mode || (mode->mapId >= 0 && mode->mapId != TileMap::getMapId())) return AutoStep::GoOn;
  if (PartyHunt::IsFollowing()) return AutoStep::GoOn;
  mode->zoneId = chosen.zone;
  TanSat::TakeZone();
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::OrderedMove, "chosen zone", settle);
}  // namespace

bool Place::isHere() const { return map == TileMap::getMapId() && (zone < 0 || zone == TileMap::getZoneId()); }

Place Place::here() { return {TileMap::getMapId(), TileMap::getZoneId()}; }

Place leaveHunt() {
  const auto mode = Handle::GetRunning<Auto>();
  const bool hasHome = mode && !isAtTasks() && mode->mapId >= 0;
  const auto here = Place::here();
  // A hunt at map 40, zone -1 gives zone 7 if the character leaves from there, but 40, -1 if it is
  // on another map.
  if (!hasHome || (mode->mapId == here.map && mode->zoneId < 0)) return here;
  return {mode->mapId, mode->zoneId};
}

bool isAtTasks() {
  const auto mode = Handle::GetRunning<Auto>();
  return mode && mode->KnowsItsWay();
}

// By tasks or by the leader of its group: what its player does meanwhile is an errand.
static bool isLedElsewhere() { return PartyHunt::IsFollowing() || isAtTasks(); }

static void settle(int map) {
  TanSat::Settle(map);
  if (const auto hunt = Handle::GetRunning<HuntAuto>()) hunt->mapId = map, hunt->zoneId = TileMap::getZoneId();
}

void settleHere() {
  if (!isHuntingGround(TileMap::getMapId()) || isLedElsewhere()) return TakeByHand();
  settle(TileMap::getMapId());
  AutoTrainMap::TellOfReturn();
}

void settleThere(int map) {
  if (map >= 0 && isHuntingGround(map) && !isLedElsewhere()) settle(map);
}

std::optional<Place> groundLeft() {
  if (isHuntingGround(TileMap::getMapId())) return {};
  // During tasks the running mode is the errand itself, so the place comes from the paused hunt.
  const auto hunt = isAtTasks() ? Handle::GetPausedHunt() : Handle::GetRunning<Auto>();
  if (!hunt || hunt->mapId < 0) return {};
  return Place{hunt->mapId, hunt->zoneId};
}

bool isHuntingGround(int map) { return !TileMap::isVillageMap(map) && !TileMap::isSchoolMap(map); }

void awaitZone(int zone) {
  ClientAutoFlow::ResetGate();
  // A second choice replaces the first and starts the 15 s again.
  tab<Chosen>() = {zone, steadyMs() + zoneMs};
}
