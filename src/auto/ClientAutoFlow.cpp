/*
 * Decides in each tick whether the current mode may act, and carries a change of zone through
 * several ticks without blocking. BeginZoneChange stores a coroutine in the account's state, and
 * later IsReady calls step it; until it ends, IsReady returns false and the mode stands still.
 * Pauses are steadyMs() deadlines in the same state, which IsReady starts afresh for another mode.
 */
#include "auto/ClientAutoFlow.h"

#include <set>
#include <vector>

#include "auto/Auto.h"
#include "auto/glory/AutoGlory.h"
#include "auto/steps/MoveNextTo.h"
#include "auto/travel.h"
#include "base/guard.h"
#include "base/random.h"
#include "game/people/zone_list.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/kinds.h"

namespace {
constexpr int fullZone = 20;  // players in a full zone
constexpr int changeTimeoutMs = 15000;
// Pauses before the next zone change: after a change, after the character has left the map, if no zone fits, and after
// the server has refused.
constexpr int changedMs = 2000, otherMapMs = 1000, noZoneMs = 2000, refusedMs = 3000;

struct State {
  Ref<Auto> owner;  // the mode that this state belongs to
  // restUntil stops the whole mode; nextZoneChange only holds back the next change of zone.
  std::int64_t restUntil = 0, nextZoneChange = 0;
  std::optional<Routine> zoneChange;
  std::set<int> triedZones;
};

// A fame task runs without pauses.
int pauseFor(int ms) { return AutoGlory::IsInHurry() ? 1 : ms; }

// Collects the zones that tie for the fewest players. With 5, 3, 3 and 20 players and the
// character in zone 0, the result is 1 and 2: zone 0 is the current one and zone 3 is full. In a
// hurry, every zone that isn't full counts, even the current one.
std::vector<int> quietZones(const std::set<int>& without) {
  const auto& zones = GameScr::getZones();
  const bool takesAny = AutoGlory::IsInHurry();
  std::vector<int> best;
  for (int zone = 0; zone < zones.size(); zone++) {
    if (zones[zone].players >= fullZone) continue;
    if (!takesAny) {
      if (zone == TileMap::getZoneId() || without.contains(zone)) continue;
      if (!best.empty() && zones[zone].players > zones[best[0]].players) continue;
      if (!best.empty() && zones[zone].players < zones[best[0]].players) best.clear();
    }
    best.push_back(zone);
  }
  return best;
}

int chooseZone(std::set<int>& tried) {
  auto best = quietZones(tried);
  if (best.empty() && !tried.empty()) {
    // No untried zone fits, so begin a new round; the result is -1 only if that finds none either.
    tried.clear();
    best = quietZones(tried);
  }
  return best.empty() ? -1 : best[std::size_t(randomInt(0, int(best.size())))];
}

void goToKeeper() {
  const auto keeper = Char::findNearestNpc(NpcId::zoneKeeper);
  MoveNextTo(keeper->x, keeper->y);
}

// Takes `mode` by value, because the coroutine outlives the call that creates it.
Routine changeZone(Ref<Auto> mode, int zone) {
  auto& s = tab<State>();
  const int map = TileMap::getMapId();
  const auto tryAgainIn = [&](int ms) { s.nextZoneChange = steadyMs() + pauseFor(ms); };
  goToKeeper();
  GameScr::requestZonesInBackground();
  const bool hasList = co_await until([&] { return !GameScr::areZonesAwaited() || TileMap::getMapId() != map; },
                                      GameScr::longestZoneWait);
  // Checked before hasList, because a change of map also ends the wait, perhaps without a list.
  if (TileMap::getMapId() != map) {
    tryAgainIn(otherMapMs);
    co_return;
  }
  if (hasList && zone < 0) zone = chooseZone(s.triedZones);
  if (!hasList || zone < 0 || zone >= GameScr::getZones().size() || zone == TileMap::getZoneId()) {
    tryAgainIn(noZoneMs);
    co_return;
  }
  // Noted before the reply, so that a zone that refuses isn't picked again in this round.
  s.triedZones.insert(zone);
  ClientAutoFlow::AskForZone(zone);
  const auto isOver = [&] {
    return TileMap::getZoneId() == zone || TileMap::getMapId() != map || !ClientAutoFlow::IsZoneAwaited();
  };
  co_await until(isOver, changeTimeoutMs);
  // A timeout counts as a refusal, too.
  if (TileMap::getMapId() != map || TileMap::getZoneId() != zone) {
    tryAgainIn(TileMap::getMapId() != map ? otherMapMs : refusedMs);
    co_return;
  }
  if (mode->mapId < 0 || mode->mapId == map) mode->zoneId = zone;
  tryAgainIn(changedMs);
}
}  // namespace

namespace ClientAutoFlow {
void Delay(int ms) {
  auto& until = tab<State>().restUntil;
  // The longer pause wins: with 2000 ms left, Delay(350) changes nothing.
  until = std::max(until, steadyMs() + pauseFor(std::max(0, ms)));
}

bool IsBusy() { return tab<State>().zoneChange || steadyMs() < tab<State>().restUntil; }

void ResetGate() {
  auto tried = std::move(tab<State>().triedZones);
  tab<State>() = {};
  tab<State>().triedZones = std::move(tried);
}

bool IsReady(const Ref<Auto>& mode) {
  auto& s = tab<State>();
  if (!(s.owner == mode)) {
    TileMap::stopTravel();
    s = {};
    s.owner = mode;
  }
  if (s.zoneChange) {
    const bool isGoingWell = guard("zone change", [&] { s.zoneChange->step(); });
    if (!isGoingWell || s.zoneChange->done()) s.zoneChange.reset();
    return false;
  }
  return steadyMs() >= s.restUntil;
}

void BeginZoneChange(const Ref<Auto>& mode, int zone) {
  auto& s = tab<State>();
  if (IsBusy() || steadyMs() < s.nextZoneChange || Char::isMapChangeRequested()) return;
  if (Char::findNearestNpc(NpcId::zoneKeeper)) s.zoneChange = changeZone(mode, zone);
}

void AskForZone(int zone) {
  // Must precede the wait in changeZone: with nothing pending, that would end at once and count as
  // a refusal.
  awaited::begin(awaited::Place);
  Service::GetCurrent()->changeZone(zone);
}
bool IsZoneAwaited() { return awaited::isPending(awaited::Place); }
}  // namespace ClientAutoFlow
