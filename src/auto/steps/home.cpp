#include "auto/steps/home.h"

#include <utility>

#include "app/ClientSettings.h"
#include "auto/AdvancedAuto.h"
#include "auto/AutoRecovery.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/PlayerAtIt.h"
#include "auto/modes/Hunt.h"
#include "auto/steps/full_zone.h"
#include "base/text.h"
#include "game/fight/loot_walk.h"
#include "map/ClientRegionTravel.h"
#include "map/TileMap.h"
#include "map/route.h"
#include "map/travel.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"

namespace {
struct State {
  std::optional<Place> left;  // by who fights with the fire key alone
  std::int64_t nextZoneRequest = 0;
};

const Preferences& wanted() { return ClientSettings::getPreferences(); }
Ref<Hunt> running() { return Handle::GetRunning<Hunt>(); }

bool isTraining() {
  const auto hunt = running();
  return wanted().TrainMapEnabled && wanted().TrainMapId >= 0 && AdvancedAuto::IsAnyAutoActive() && !isAtTasks() &&
         !(hunt && hunt->isInGroup()) && !TileMap::isLeftForGood(TileMap::getMapId());
}

// It belongs outside, and would need another pass to come back.
bool hasBeenLedByPass(const Hunt& hunt) {
  const int here = TileMap::getMapId();
  return ClientRegionTravel::leadsTo(here) && isHuntingGround(here) && !ClientRegionTravel::leadsTo(hunt.mapId);
}

std::optional<Place> homeOf(const Hunt& hunt) {
  const bool staysHere = TileMap::isLeftForGood(TileMap::getMapId()) || hasBeenLedByPass(hunt) || !wanted().ReMap;
  if (staysHere && !hunt.isInGroup()) return {};
  return Place{hunt.mapId, hunt.zoneId};
}

// A war that is over has no way back.
std::optional<Place> homeWithoutMode() {
  const auto& left = tab<State>().left;
  const auto isAtWar = [](int map) { return ClientRegionTravel::isClanWarMap(map); };
  if (!left || !wanted().ReMap || (isAtWar(left->map) && !isAtWar(TileMap::getMapId()))) return {};
  return left;
}

// ---- Going there
AutoStep::Result travel(int map) {
  if (TileMap::travelTo(map) != TileMap::Travel::NoWay) return AutoStep::Hold;
  tab<State>().left.reset();
  Handle::NoteWait(text("chưa có đường về map ", map, AdvancedAuto::MissingPassTo(map)));
  const int here = TileMap::getMapId();
  if (isHuntingGround(here) || !running()) return AutoStep::GoOn;
  TileMap::travelTo(TileMap::nearestMap(here, isHuntingGround));
  return AutoStep::Hold;
}

AutoStep::Result changeZone(const Place& place) {
  auto& s = tab<State>();
  if (!isWorthWaitingFor(place.map, place.zone)) {
    const auto hunt = running();
    if (hunt && !hunt->isInGroup() && wanted().TanSatMapTrong) hunt->zoneId = TileMap::getZoneId();
    return AutoStep::GoOn;
  }
  if (steadyMs() >= s.nextZoneRequest) {
    s.nextZoneRequest = steadyMs() + ClientAutoFlow::fullZoneMs;
    ClientAutoFlow::AskForZone(place.zone);
  }
  return AutoStep::Hold;
}

AutoStep::Result goHome() {
  const auto place = home();
  if (!AdvancedAuto::IsAnyAutoActive()) tab<State>().left.reset();
  if (!place || GameScr::isHutPickActive() || ClientAutoFlow::IsBusy()) return AutoStep::GoOn;
  if (place->map != TileMap::getMapId()) return travel(place->map);
  TileMap::stopTravel();
  if (!place->isHere()) return changeZone(*place);
  if (!AutoRecovery::IsWakingUp()) tab<State>().left.reset();
  return AutoStep::GoOn;
}
const AutoStep step(AutoStep::GoHome, "way home", goHome);
}  // namespace

bool Place::isHere() const { return map == TileMap::getMapId() && (zone < 0 || zone == TileMap::getZoneId()); }
Place Place::here() { return {TileMap::getMapId(), TileMap::getZoneId()}; }

std::optional<Place> home() {
  if (isTraining()) return Place{wanted().TrainMapId, wanted().TanSatMapTrong ? -1 : wanted().TrainZoneId};
  if (const auto hunt = running()) return homeOf(*hunt);
  return isAtTasks() ? std::nullopt : homeWithoutMode();
}

Place placeToHunt() {
  const auto hunt = Handle::GetHunt();
  if (hunt && !isHuntingGround(TileMap::getMapId())) return {hunt->mapId, hunt->zoneId};
  return {TileMap::getMapId()};
}

void leaveHome() {
  TileMap::stopTravel();
  auto& left = tab<State>().left;
  if (!Handle::GetRunning<Auto>() && !left) left = Place::here();
}

// ---- Its player
void settleHere() {
  const auto hunt = running();
  if (!isHuntingGround(TileMap::getMapId()) || isAtTasks() || (hunt && hunt->isLed())) return TakeByHand();
  settleOn(TileMap::getMapId());
  tab<State>().left.reset();
  tellOfTrainingMap();
}

void settleOn(int map) {
  const auto hunt = running();
  if (hunt && !hunt->isLed() && isHuntingGround(map)) hunt->settle({map});
}

void settleInZone(int zone) {
  ClientAutoFlow::ResetGate();
  tab<State>().nextZoneRequest = steadyMs() + ClientAutoFlow::fullZoneMs;
  const auto mode = Handle::GetRunning<Auto>();
  const auto hunt = running();
  const bool isHere = mode && (mode->mapId < 0 || mode->mapId == TileMap::getMapId());
  if (isHere && !(hunt && hunt->isLed())) mode->zoneId = zone;
}

// A group comes along through doors.
void followHands() {
  const auto hunt = running();
  if (!hunt) tab<State>().left.reset();
  else if (hunt->isInGroup()) settleHere();
}

void tellOfTrainingMap() {
  const int map = wanted().TrainMapId;
  if (isTraining() && map != TileMap::getMapId())
    InfoMe::showSystemMessage(text("\"Map train\" đang bật: về lại map ", map));
}

bool isAtTasks() { return Handle::GetRunning<Auto>() && !running(); }
bool isHuntingGround(int map) { return !TileMap::isVillageMap(map) && !TileMap::isSchoolMap(map); }
