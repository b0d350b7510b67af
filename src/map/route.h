#pragma once
// Which maps lead to which, and the shortest way between two of them.
#include <cstdint>
#include <map>
#include <optional>
#include <utility>

namespace TileMap {
struct RouteStep {
  enum Kind { Door, Talk, Escort, Item } kind = Door;
  int to = -1;                           // the next map; -1: nobody knows
  int door = -1;                         // Door
  int npc = -1, menu = -1, option = -1;  // Talk: what to choose with whom
  int item = -1;                         // Item: its template
};
using ClosedWays = std::map<std::pair<int, int>, std::int64_t>;  // from one map to the next; until when
// The first step of the way for the running TAB's character, by its level; nothing: there is no way.
std::optional<RouteStep> nextStep(int from, int to, const ClosedWays& closed = {});

int nearestMap(int from, bool (*isWanted)(int));  // the fewest steps away; itself: none

bool isOnServer(int map);  // as far as it has said
bool isSchoolMap(int map);
bool isVillageMap(int map);
bool isSpecialAreaMap(int map);
bool isArenaMap(int map);     // or in a war, a clan's territory, or waiting for one of them
bool isLeftForGood(int map);  // nobody walks back there: it takes another entry, or is over
}  // namespace TileMap
