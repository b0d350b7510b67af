#include "auto/steps/home.h"

#include "auto/AdvancedAuto.h"
#include "auto/AutoRecovery.h"
#include "auto/AutoStep.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/PlayerActive.h"
#include "auto/modes/Hunt.h"
#include "auto/steps/full_zone.h"
#include "auto/travel.h"
#include "base/hook.h"
#include "base/text.h"
#include "game/people/zone_list.h"
#include "map/ClientRegionTravel.h"
#include "map/route.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "ui/InfoMe.h"

namespace {
struct State {
  std::optional<Place> left;  // where a character without a home was before a trip or a death
  std::int64_t nextZoneRequest = 0;
};

const Preferences& settings() { return ClientSettings::getPreferences(); }
Ref<Hunt> running() { return Handle::GetRunning<Hunt>(); }

// True if the character is in an area that needs a pass, while the home of its hunt is outside. The character then
// stays in the area, because coming back would cost another pass.
bool staysInArea(const Hunt& hunt) {
  const int here = TileMap::getMapId();
  return ClientRegionTravel::covers(here) && isHuntingGround(here) && !ClientRegionTravel::covers(hunt.mapId);
}

// The place of the character before a trip or a death. std::nullopt if there was none, or if the character has left a
// clan war, because there is no way back into it.
std::optional<Place> placeBeforeTrip() {
  const auto& left = tab<State>().left;
  const auto isAtWar = [](int map) { return ClientRegionTravel::isClanWarMap(map); };
  return left && isAtWar(left->map) && !isAtWar(TileMap::getMapId()) ? std::nullopt : left;
}

// The home of this hunt. If `hunt` is null: the home of a character that attacks by itself without a mode.
std::optional<Place> homeOf(const Ref<Hunt>& hunt) {
  if (hunt && hunt->isInGroup()) return Place{hunt->mapId, hunt->zoneId};
  const bool isOutside = !TileMap::isOneWayArea(TileMap::getMapId());
  if (settings().TrainMapEnabled && settings().TrainMapId >= 0 && isOutside)
    return Place{settings().TrainMapId, settings().TanSatMapTrong ? -1 : settings().TrainZoneId};
  if (!hunt || !settings().ReMap) return placeBeforeTrip();
  return isOutside && !staysInArea(*hunt) ? std::optional(Place{hunt->mapId, hunt->zoneId}) : std::nullopt;
}

// ---- Going there. True: fight where the character is.
bool travel(const Ref<Hunt>& hunt, int map) {
  if (TileMap::travelTo(map) != TileMap::Travel::NoWay) return false;
  tab<State>().left.reset();
  Handle::ShowWaitReason(text("chưa có đường về map ", map, AdvancedAuto::MissingPassTo(map)));
  const int here = TileMap::getMapId();
  if (isHuntingGround(here) || !hunt) return true;
  TileMap::travelTo(TileMap::nearestMap(here, isHuntingGround));
  return false;
}

bool changeZone(const Ref<Hunt>& hunt, const Place& place) {
  auto& s = tab<State>();
  if (!isWorthWaitingFor(place.map, place.zone)) {
    if (hunt && !hunt->isInGroup() && settings().TanSatMapTrong) hunt->zoneId = TileMap::getZoneId();
    return true;
  }
  if (steadyMs() >= s.nextZoneRequest) {
    s.nextZoneRequest = steadyMs() + ClientAutoFlow::zoneRequestMs;
    ClientAutoFlow::AskForZone(place.zone);
  }
  return false;
}

AutoStep::Result goHomeWithoutMode() {
  if (!AdvancedAuto::IsAnyAutoActive()) tab<State>().left.reset();
  const bool isFighting = AdvancedAuto::IsAnyAutoActive() && !Handle::GetCurrentAuto();
  return isFighting && !goHome(nullptr) ? AutoStep::Hold : AutoStep::GoOn;
}
const AutoStep step(AutoStep::GoHome, "way home", goHomeWithoutMode);
const SetHook hook{GameScr::onZoneChosen, setHomeZone};
}  // namespace

bool Place::isHere() const { return map == TileMap::getMapId() && (zone < 0 || zone == TileMap::getZoneId()); }
Place Place::here() { return {TileMap::getMapId(), TileMap::getZoneId()}; }

std::optional<Place> home() {
  return isDoingTasks() || !AdvancedAuto::IsAnyAutoActive() ? std::nullopt : homeOf(running());
}

bool goHome(const Ref<Hunt>& hunt) {
  const auto place = homeOf(hunt);
  if (!place) return true;
  if (place->map != TileMap::getMapId()) return travel(hunt, place->map);
  TileMap::stopTravel();
  if (!place->isHere()) return changeZone(hunt, *place);
  if (!AutoRecovery::IsWakingUp()) tab<State>().left.reset();
  return true;
}

Place homeForNewHunt() {
  const auto hunt = Handle::GetHunt();
  if (hunt && !isHuntingGround(TileMap::getMapId())) return {hunt->mapId, hunt->zoneId};
  return {TileMap::getMapId()};
}

void onLeavingHome() {
  TileMap::stopTravel();
  auto& left = tab<State>().left;
  if (!left && !isDoingTasks() && !home()) left = Place::here();
}

// ---- When the player moves the character or changes where it hunts
void makeThisMapHome() {
  const auto hunt = running();
  if (!isHuntingGround(TileMap::getMapId()) || isDoingTasks() || (hunt && hunt->followsLeader()))
    return PauseForPlayer();
  setHomeMap(TileMap::getMapId());
  tab<State>().left.reset();
  explainTrainingMap();
}

void setHomeMap(int map) {
  const auto hunt = running();
  if (hunt && !hunt->followsLeader() && isHuntingGround(map)) hunt->setHome({map});
}

void setHomeZone(int zone) {
  ClientAutoFlow::ResetGate();
  tab<State>().nextZoneRequest = steadyMs() + ClientAutoFlow::zoneRequestMs;
  const auto mode = Handle::GetCurrentAuto();
  const auto hunt = running();
  const bool isHere = mode && (mode->mapId < 0 || mode->mapId == TileMap::getMapId());
  if (isHere && !(hunt && hunt->followsLeader())) mode->zoneId = zone;
}

void onWalkedToMap() {
  const auto hunt = running();
  if (hunt && hunt->isInGroup()) makeThisMapHome();
  else tab<State>().left.reset();
}

void explainTrainingMap() {
  const int map = settings().TrainMapId;
  const auto place = home();
  if (settings().TrainMapEnabled && place && place->map == map && map != TileMap::getMapId())
    InfoMe::showSystemMessage(text("\"Map train\" đang bật: về lại map ", map));
}

bool isDoingTasks() { return Handle::GetCurrentAuto() && !running(); }
bool isHuntingGround(int map) { return !TileMap::isVillageMap(map) && !TileMap::isSchoolMap(map); }
