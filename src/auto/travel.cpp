#include "auto/travel.h"

#include <algorithm>
#include <cstdlib>
#include <optional>

#include "auto/npc_menu.h"
#include "auto/quests/AutoDeduvevQuest.h"
#include "base/text.h"
#include "game/fight/focus.h"
#include "game/settings/settings.h"
#include "game/settings/values.h"
#include "map/ClientRegionTravel.h"
#include "map/Passes.h"
#include "map/route.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"
#include "tabs/tab.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/direction_keys.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/kinds.h"
#include "world/surroundings.h"

namespace {
using namespace TileMap;
constexpr int triesPerStep = 3;
constexpr int doorMs = 2100, talkMs = 2000, pauseMs = 750;
constexpr int onOneMapMs = 20000;  // for ClientRegionTravel: how long to try the doors of one map
constexpr int longestMs = 180000;  // a longer journey ends, because it may go round in circles
constexpr int restMs = 60000;  // for this long, a closed door or an unreachable map isn't tried again from the same map
constexpr int mostRests = 5;   // the pause of an unreachable map grows up to this many times restMs
constexpr auto noWayText = "Không thể chuyển map!";

std::int64_t now() { return mSystem::currentTimeMillis(); }

struct Journey {
  int target = -1;  // -1: only go through one door
  int from = -1;    // the map on which the current step began
  std::optional<RouteStep> step;
  int tries = 0;
  std::int64_t nextAt = 0, giveUpAt = 0, endAt = now() + longestMs;
};
struct Unreachable {
  int from = -1, times = 0;
  std::int64_t until = 0;
};
struct State {
  std::optional<Journey> journey;
  ClosedWays closed;                       // ways that are closed or don't exist
  std::map<int, Unreachable> unreachable;  // maps that weren't reached; the player has been told
};

bool isArrivedAt(int map) { return getMapId() == map && !GameCanvas::isLoading(); }

// ---- The kinds of steps
// Walks into a door in small steps, because some maps don't accept a character that jumps there.
void walkStepwise(int x, int y) {
  auto own = Char::ownChar();
  const auto service = Service::GetCurrent();
  int cx = own->x, cy = own->y, rows = std::abs(y - own->y) / 10;
  if (std::abs(y - own->y) < 30) {
    cy = y - 60;
    rows = 3;
    service->sendMove(cx, cy);
  }
  const int right = own->x < x ? 50 : -50, down = own->y < y ? 10 : -10;
  for (int i = std::abs(x - own->x) / 50; i > 0; i--) service->sendMove(cx += right, cy);
  for (int i = 0; i <= rows; i++) {
    service->sendMove(x, cy);
    if (i < rows) cy += down;
  }
  service->sendMove(x, y);
  own->x = own->lastSentX = x;
  own->y = own->lastSentY = y;
}

// Puts the character into a door. The character then requests the next map by itself.
void stepIntoDoor(int door) {
  const auto way = getWaypoints().elementAt(door);
  const int map = getMapId();
  if (!way)
    return logWarning(text("[TSN ROUTE] tab=", ClientManager::getCurrentTab() + 1, " map=", map,
                           " target=", getTravelTarget(), " door=", door, " doors=", getWaypoints().size()));
  const int x = (way->minX + way->maxX) / 2, y = std::max(way->minY, way->maxY - 1);
  if (map >= 114 && map <= 116) return walkStepwise(x, y);
  const bool isAtLeft = map == 23 || (map == 6 && door <= 1);
  Char::stepTo(x - (isAtLeft ? 12 : 0), y);
}

void followFirstNpc() {
  const auto guide = GameScr::getNpcs().elementAt(0);
  if (!guide || guide->state == Char::STATE_REMOVED) return;
  const int kind = guide->template_->npcTemplateId;
  Char::stepTo(guide->x, guide->y);
  GameScr::selectNpc(guide);
  const auto service = Service::GetCurrent();
  service->openUI(kind);
  service->selectNpcMenu(255, kind, 0, 0);
  service->selectNpcOption(kind, 0, 0);
}

void doStep(const RouteStep& step) {
  switch (step.kind) {
    case RouteStep::Door: return stepIntoDoor(step.door);
    case RouteStep::Talk:
      if (step.npc == NpcId::questMaster && AutoDeduvevQuest::OnTravelToTaskMap(step.to)) return;
      return gotoNpcMenu(step.npc, step.menu, step.option);
    case RouteStep::Escort: return followFirstNpc();
    case RouteStep::Item: Passes::Use(step.item); return;
  }
}

// ---- The journey
Unreachable& markUnreachable(int target) {
  const auto [it, isNew] = tab<State>().unreachable.try_emplace(target);
  if (isNew) InfoMe::showSystemMessage(noWayText);
  return it->second;
}

// Ends the journey. For a while, travelTo() then returns NoWay for the same target on this map.
void endWithoutWay() {
  auto& s = tab<State>();
  const int target = s.journey->target;
  s.journey.reset();
  if (target < 0) return;
  auto& rest = markUnreachable(target);
  rest.from = getMapId();
  if (now() < rest.until) return;
  rest.until = now() + std::int64_t{restMs} * std::min(++rest.times, mostRests);
}

// True if the character is outside the areas of ClientRegionTravel and can't get into them: the item for the target is
// missing, or the target is a clan war.
bool lacksPass(int target) {
  const int here = getMapId();
  return ClientRegionTravel::covers(target) && !ClientRegionTravel::covers(here) &&
         !ClientRegionTravel::nextStep(here, target);
}

// False if this map doesn't have the door or the NPC of the step.
bool isThere(const RouteStep& step) {
  if (step.kind == RouteStep::Talk) return bool(Char::findNearestNpc(step.npc));
  return step.kind != RouteStep::Door || step.door < getWaypoints().size();
}

std::optional<RouteStep> stepOnFoot(int from, int to) {
  auto& closed = tab<State>().closed;
  auto step = nextStep(from, to, closed);
  while (step && !isThere(*step)) {
    closed[{from, step->to}] = now() + restMs;
    step = nextStep(from, to, closed);
  }
  return step;
}

void planStep(Journey& j) {
  const bool isRegion = ClientRegionTravel::covers(j.target);
  if (j.giveUpAt == 0 || j.from != getMapId()) j.giveUpAt = now() + onOneMapMs;
  j.from = getMapId();
  j.tries = 0;
  if (now() >= j.endAt) return endWithoutWay();
  j.step = isRegion ? ClientRegionTravel::nextStep(j.from, j.target) : stepOnFoot(j.from, j.target);
  if (j.step) return;
  if (!isRegion || lacksPass(j.target) || now() >= j.giveUpAt) return endWithoutWay();
  j.nextAt = now() + pauseMs;
}

// Marks a way as closed, so that the journey takes the next best one. A journey of goToWaypoint() ends instead, and so
// does one that has tried the doors of a region map for too long.
void giveUpStep(Journey& j) {
  const bool isRegion = ClientRegionTravel::covers(j.target);
  if (j.target < 0 || (isRegion && now() >= j.giveUpAt)) return endWithoutWay();
  if (isRegion) ClientRegionTravel::noteClosed(j.from, j.step->door);
  else tab<State>().closed[{j.from, j.step->to}] = now() + restMs;
  j.step.reset();
}

const Settings pauseRow{{.place = {Settings::General, 1, 1},  // the last row of its column
                         .title = &mResources::optionTravelPause,
                         .hint = &mResources::hintTravelPause,
                         .value = valueText<&Preferences::nextMapDelay>,
                         .change = [] {
                           const auto take = [](int ms) { ClientSettings::getPreferences().nextMapDelay = ms; };
                           GameCanvas::askNumber(mResources::enterTravelPause, {0, longestPauseMs}, withSave(take));
                         }}};
}  // namespace

namespace TileMap {
void continueTravel() {
  auto& journey = tab<State>().journey;
  if (!journey) return;
  if (isPlayerWalking()) return stopTravel();
  Journey& j = *journey;
  const auto own = Char::ownChar();
  if (own->isDead() || own->hp <= 0) return j.step.reset();  // the character may revive on another map
  if (GameCanvas::isLoading() || Char::isMapChangeRequested()) return;
  if (j.step && j.from != getMapId()) {
    const bool hasLedElsewhere = j.step->to >= 0 && j.step->to != getMapId();
    hasLedElsewhere ? giveUpStep(j) : j.step.reset();
    if (!journey) return;
    j.nextAt = now() + ClientSettings::getPreferences().nextMapDelay;
    if (j.target < 0) return stopTravel();
  }
  if (isArrivedAt(j.target)) return stopTravel();
  if (now() < j.nextAt) return;
  if (j.step && j.tries == triesPerStep) return giveUpStep(j);
  if (!j.step) planStep(j);
  if (!journey || !j.step) return;
  j.tries++;
  j.nextAt = now() + (j.step->kind == RouteStep::Door ? doorMs : talkMs);
  doStep(*j.step);
}

Travel travelTo(int mapId) {
  auto& s = tab<State>();
  if (isArrivedAt(mapId)) {
    stopTravel();
    s.unreachable.erase(mapId);
    return Travel::Arrived;
  }
  if (s.journey && s.journey->target == mapId) return Travel::UnderWay;
  if (!isOnServer(mapId) || lacksPass(mapId)) return markUnreachable(mapId), Travel::NoWay;
  const auto unreachable = s.unreachable.find(mapId);
  if (unreachable != s.unreachable.end() && unreachable->second.from == getMapId() && now() < unreachable->second.until)
    return Travel::NoWay;
  std::erase_if(s.closed, [](auto& way) { return now() >= way.second; });
  if (ClientRegionTravel::covers(mapId)) ClientRegionTravel::beginJourney();
  s.journey = Journey{.target = mapId};
  return Travel::UnderWay;
}

void goToWaypoint(int door) {
  if (door < 0 || door >= getWaypoints().size()) return;
  tab<State>().journey = Journey{.from = getMapId(), .step = RouteStep{.kind = RouteStep::Door, .door = door}};
}

void stopTravel() { tab<State>().journey.reset(); }
void forgetClosedWays() {
  tab<State>().closed.clear();
  tab<State>().unreachable.clear();
}
bool isTravelling() { return tab<State>().journey.has_value(); }
bool isPlayerWalking() {
  return GameCanvas::isInWorld() && (keys::isLeftHeld() || keys::isRightHeld() || keys::isUpHeld());
}
int getTravelTarget() { return isTravelling() ? tab<State>().journey->target : -1; }
}  // namespace TileMap
