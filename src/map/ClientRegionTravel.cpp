/*
 * Finds ways through regions and clan-war maps by learning which door leads where. observe() runs
 * in each tick, notes the door by which the character seems to leave, and records where it led
 * once the next map is there. nextStep() searches this knowledge for the next door, or names an
 * item to use when the target lies in a region that the character isn't in. What was learned is
 * saved and is loaded at the first use of state(). Closed doors are remembered until the next
 * journey, or until no open one is left.
 */
#include "map/ClientRegionTravel.h"

#include <algorithm>
#include <deque>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/guard.h"
#include "base/text.h"
#include "map/route.h"
#include "platform/RMS.h"
#include "tabs/moments.h"
#include "tiles/TileMap.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
using TileMap::RouteStep;
constexpr auto record = "region_portals_v2";  // saved as "map,door,destination;" for each door
constexpr int hub = 138, firstInner = 134, lastInner = 137;
constexpr int hubItem = 490, outerItem = 833;
// mostDoors limits the door numbers accepted from the saved record. reach is the largest distance
// from a door at which the character still counts as using it.
constexpr int mostDoors = 32, reach = 80;
constexpr int warnMs = 5000;

bool isHubRegion(int map) { return map >= firstInner && map <= hub; }
bool isOuterRegion(int map) { return map >= 162 && map <= 165; }
bool isRegion(int map) { return isHubRegion(map) || isOuterRegion(map); }

struct Exit {
  int door, to;
};
struct State {
  bool isLoaded = false;
  std::map<int, std::vector<Exit>> exits;  // in the order in which they were learned
  std::map<int, int> doorCounts;
  std::set<std::pair<int, int>> closed;  // closed doors of this journey, as map and number
  int hubTurn = 0;                       // how often hubDoor() was called; each call begins its search one door further
  int passedMap = -1, passedDoor = -1;   // the map and the door that the character is leaving; -1: none
  std::int64_t reportedAt = 0;
};

// Each door has one destination. A new one replaces the old but keeps its place in the list, which
// is the order in which the searches look at the exits.
void learn(State& s, int map, int door, int to) {
  auto& exits = s.exits[map];
  const auto known = std::ranges::find(exits, door, &Exit::door);
  if (known == exits.end()) exits.push_back({door, to});
  else known->to = to;
}

void load(State& s) {
  // These exits are known from the start: door 0 of each inner map leads to the hub, and the hub's
  // doors 0 to 3 lead to 134 to 137. They come before the saved ones, so that what was learned
  // replaces them.
  for (int inner = firstInner; inner <= lastInner; inner++) {
    learn(s, inner, 0, hub);
    learn(s, hub, inner - firstInner, inner);
  }
  for (auto& entry : split(RMS::loadString(record).value_or(""), ";")) {
    std::vector<int> values;
    for (auto& part : split(entry, ","))
      if (const auto n = number(part)) values.push_back(int(*n));
    // "134,0,138" gives three values and is taken; "134,x,138" gives only two and is skipped. The
    // destination may be any map, because doorTowards() leaves out those that aren't covered.
    if (values.size() == 3 && ClientRegionTravel::covers(values[0]) && values[1] >= 0 && values[1] < mostDoors)
      learn(s, values[0], values[1], values[2]);
  }
}

void save(const State& s) {
  std::string all;
  for (auto& [map, exits] : s.exits)
    for (auto& exit : exits) all += text(map, ",", exit.door, ",", exit.to, ";");
  RMS::saveString(record, all);
}

State& state() {
  auto& s = tab<State>();
  if (!std::exchange(s.isLoaded, true)) load(s);
  return s;
}

// ---- Learning
int nearestDoor() {
  const auto own = Char::ownChar();
  // The distance to a range, 0 inside it. For the range 100 to 150, 90 gives 10, 120 gives 0 and
  // 170 gives 20.
  const auto away = [](int v, int min, int max) { return std::max({min - v, v - max, 0}); };
  // Starts one above reach, so that a distance of 80 still counts and 81 doesn't. Of two doors
  // equally near, the one with the lower number wins.
  int best = -1, bestDistance = reach + 1, door = 0;
  for (auto& way : TileMap::getWaypoints()) {
    const int distance = away(own->x, way->minX, way->maxX) + away(own->y, way->minY, way->maxY);
    if (distance < bestDistance) best = door, bestDistance = distance;
    door++;
  }
  return best;
}

void observe() {
  const int map = TileMap::getMapId();
  if (GameCanvas::isLoading()) return;
  auto& s = tab<State>();
  if (s.passedMap >= 0 && s.passedMap != map) {
    learn(state(), s.passedMap, s.passedDoor, map);
    // Saving s is right only because state() in the line above has loaded the record. Otherwise
    // the few new exits would replace all the saved ones.
    save(s);
    s.passedMap = -1;
  }
  if (!ClientRegionTravel::covers(map)) return;
  state().doorCounts[map] = TileMap::getWaypoints().size();
  // The door is fixed at the first tick of a map change in which one is near, and is not looked
  // for again while the character moves on. If the request ends on the same map, the guess is
  // dropped, so nothing wrong is learned from it.
  if (!Char::isMapChangeRequested()) s.passedMap = -1;
  else if (s.passedMap < 0 && (s.passedDoor = nearestDoor()) >= 0) s.passedMap = map;
}
const At rows[] = {{Moment::TabTick, "region doors", observe}};

// ---- Choosing
bool isOpen(const State& s, int map, int door) { return !s.closed.contains({map, door}); }

// The first open door whose destination isn't known. The door counts aren't saved, so a map that
// this TAB hasn't been on yet gives -1.
int unknownDoor(const State& s, int map) {
  const auto count = s.doorCounts.find(map);
  const auto exits = s.exits.find(map);
  for (int door = 0; count != s.doorCounts.end() && door < count->second; door++) {
    const bool isKnown = exits != s.exits.end() && std::ranges::count(exits->second, door, &Exit::door) > 0;
    if (!isKnown && isOpen(s, map, door)) return door;
  }
  return -1;
}

// The first door of the shortest known way to a map for which isGoal is true; -1: no way is known. A way to a clan-war
// map never leads through a region.
template <class F>
int doorTowards(const State& s, int from, bool isWar, F isGoal) {
  // Holds the first door of the way to each map reached so far, and also serves as the list of
  // visited maps. The start has -1 and is never tested as a goal.
  std::map<int, int> firstDoor{{from, -1}};
  for (std::deque<int> next{from}; !next.empty(); next.pop_front()) {
    const int map = next.front();
    if (map != from && isGoal(map)) return firstDoor[map];
    const auto exits = s.exits.find(map);
    if (exits == s.exits.end()) continue;
    const auto count = s.doorCounts.find(map);
    for (auto [door, to] : exits->second) {
      // A learned door can have a number that the map no longer has. This shows only once the
      // doors of the map have been counted.
      const bool isGone = count != s.doorCounts.end() && door >= count->second;
      if (isGone || !ClientRegionTravel::covers(to) || (isWar && isRegion(to)) || !isOpen(s, map, door)) continue;
      // Maps further on inherit the door: if door 1 of the start 162 leads to 163, and 163 leads
      // to 164, then 164 has door 1 too. emplace() keeps the first arrival, which is the shortest
      // way, and stops the search from going in circles.
      if (firstDoor.emplace(to, map == from ? door : firstDoor[map]).second) next.push_back(to);
    }
  }
  return -1;
}

// Prefers a known way to the target, then an untried door on this map, and last the way to the
// nearest map that has an untried door.
int searchDoor(const State& s, int from, int to) {
  const bool isWar = ClientRegionTravel::isClanWarMap(to);
  if (const int door = doorTowards(s, from, isWar, [&](int map) { return map == to; }); door >= 0) return door;
  if (const int door = unknownDoor(s, from); door >= 0) return door;
  return doorTowards(s, from, isWar, [&](int map) { return unknownDoor(s, map) >= 0; });
}

int hubDoor(State& s, int to) {
  // Begins at the door that leads to the target at first, and one further with each call, in case
  // that door didn't work. For 135 with 4 doors, the calls begin at 1, 2, 3 and then 0. Without
  // doors the loop doesn't run, so there is no division by zero.
  const int count = TileMap::getWaypoints().size(), begin = (to == hub ? 0 : to - firstInner) + s.hubTurn++;
  for (int i = 0; i < count; i++)
    if (const int door = (begin + i) % count; isOpen(s, hub, door)) return door;
  return -1;
}

int doorToHub(const State& s, int from) {
  // at() finds an entry because load() teaches an exit for each inner map, and nextStep() calls
  // this only for those. If no open door is known to lead to the hub, any open one is tried.
  for (auto [door, to] : s.exits.at(from))
    if (to == hub && door < TileMap::getWaypoints().size() && isOpen(s, from, door)) return door;
  for (int door = 0; door < TileMap::getWaypoints().size(); door++)
    if (isOpen(s, from, door)) return door;
  return -1;
}

// Logs why there is no next step, unless this function was also called in the last five seconds.
std::optional<RouteStep> noStep(State& s, int to, const std::string& reason) {
  // Each call restarts the five seconds, so a reason that comes up in every tick is logged once
  // and not again until there was a pause.
  if (steadyMs() - std::exchange(s.reportedAt, steadyMs()) >= warnMs)
    logWarning(text("[REGION ROUTE] tab=", ClientManager::getCurrentTab() + 1, " map=", TileMap::getMapId(),
                    " target=", to, " ", reason));
  return {};
}

std::optional<RouteStep> useItem(State& s, int to) {
  // nextStep() has dealt with clan-war targets before, so the target is in one of the two regions:
  // 136 needs item 490, and 163 needs 833.
  const int wanted = isHubRegion(to) ? hubItem : outerItem;
  if (Char::indexOfItemInBag(wanted) < 0) return noStep(s, to, text("no item ", wanted));
  return RouteStep{.kind = RouteStep::Item, .item = wanted};
}
}  // namespace

namespace ClientRegionTravel {
bool isClanWarMap(int map) { return map >= 118 && map <= 124; }
bool covers(int map) { return isRegion(map) || isClanWarMap(map); }

std::optional<RouteStep> nextStep(int from, int to) {
  auto& s = state();
  // The area is that of the target: going from 163 to 136 counts as outside, although both are
  // regions, and so needs an item.
  const bool isInArea = isClanWarMap(to)  ? isClanWarMap(from)
                        : isHubRegion(to) ? isHubRegion(from)
                                          : isOuterRegion(from);
  if (!isInArea) return isClanWarMap(to) ? noStep(s, to, "not in the clan war") : useItem(s, to);
  // Outer regions and clan-war maps are searched by what was learned. Around the hub, the way
  // always goes through the hub: from an inner map to it, and from there through its doors in
  // turn.
  const int door = !isHubRegion(to) ? searchDoor(s, from, to) : from == hub ? hubDoor(s, to) : doorToHub(s, from);
  if (door >= 0) return RouteStep{.door = door};
  s.closed.clear();  // try all doors again next time, because they may have opened
  return noStep(s, to, "no open door");
}

void beginJourney() {
  state().closed.clear();
  // The first try of a new journey begins again at the target's usual door.
  state().hubTurn = 0;
}

void noteClosed(int map, int door) {
  // A negative number stands for no door, as in the searches above, and must not be stored as a
  // closed one.
  if (door >= 0) state().closed.insert({map, door});
}
}  // namespace ClientRegionTravel
