#pragma once
// Knows which maps are connected, and finds the shortest way between two of them.
#include <cstdint>
#include <map>
#include <optional>
#include <utility>

namespace TileMap {
struct RouteStep {
  enum Kind { Door, Talk, Escort, Item } kind = Door;  // Escort: the map's first NPC takes the character out
  int to = -1;                                         // the next map; -1: unknown
  int door = -1;                                       // for Door
  int npc = -1, menu = -1, option = -1;                // for Talk: the NPC's template, and what to choose in its menu
  int item = -1;                                       // for Item: its template
};
// Closed ways from one map to the next, each with the time from which a new journey may try it again.
using ClosedWays = std::map<std::pair<int, int>, std::int64_t>;
// The first step of the shortest way that the current account's character can take at its level. std::nullopt: there is
// no way.
std::optional<RouteStep> nextStep(int from, int to, const ClosedWays& closed = {});

int nearestMap(int from, bool (*isWanted)(int));  // the nearest map for which isWanted is true; "from" if there is none

bool isOnServer(int map);  // false if the map's name is empty in the server's list
bool isSchoolMap(int map);
bool isVillageMap(int map);
bool isSpecialAreaMap(int map);
bool isArenaMap(int map);    // arenas, wars, clan territories, and the maps where characters wait for them
bool isOneWayArea(int map);  // a character that has left may be unable to return
}  // namespace TileMap
