#pragma once
// Which maps lead to which, and the shortest way between two of them.
#include <optional>

namespace TileMap {
struct RouteStep {
  enum Kind { Door, Talk, Escort, Item } kind = Door;
  int to = -1;                           // the next map; -1: nobody knows
  int door = -1;                         // Door
  int npc = -1, menu = -1, option = -1;  // Talk: what to choose with whom
  int item = -1;                         // Item: its template
};
// The first step of the way for the running TAB's character, by its level; nothing: there is no way.
std::optional<RouteStep> nextStep(int from, int to);

bool isSchoolMap(int map);
bool isVillageMap(int map);
bool isSpecialAreaMap(int map);
}  // namespace TileMap
