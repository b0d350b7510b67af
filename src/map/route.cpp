/*
 * Keeps the links between maps as a graph and finds ways through it with a breadth-first search.
 * nextStep() lets search() record how each map is reached, walks back from the destination to the
 * first map after the start, and has stepBetween() turn that single move into a talk, an escort or
 * a door. nearestMap() uses the same search to compare distances. The search depends on the
 * character's level and task, so it runs anew for each call.
 */
#include "map/route.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <vector>

#include "base/text.h"
#include "tiles/TileMap.h"
#include "world/Task.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/task_target.h"

namespace {
// Map ids run from 0 to 167. Arrays with one entry for each map have this size, so an id in the
// tables must stay below it.
constexpr int mapCount = 168;
using Maps = std::vector<int>;

// The maps that each map leads to: first those behind its doors, in the order of the doors, then those to which its
// NPCs take the character. For schools, neighbours() adds up to two more.
constexpr std::string_view linkTable =
    "0: 27; 1: 2 3 27 72 91 94 105 114 125 157 139 113 80; 2: 6 1; 3: 1 4; 4: 3 5; 5: 7 4; 6: 7 2 20 21; "
    "7: 6 5 8; 8: 7 9; 9: 8 10; 10: 9 11 17 22 32 38 43 48 139; 11: 12 10; 12: 11 57; 13: 57 14; 14: 13 15; "
    "15: 14 16; 16: 15 17; 17: 16 18 10 22 32 38 43 48 139; 18: 17 19; 19: 18 58; 20: 6; 21: 22 6; "
    "22: 23 21 10 17 32 38 43 48 139; 23: 22 69 25; 24: 59 36; 25: 23 26; 26: 27 25; "
    "27: 26 28 1 72 91 94 105 114 125 157 139 113 80; 28: 27 60; 29: 60 30; 30: 29 31; 31: 32 30; "
    "32: 31 61 10 17 22 38 43 48 139; 33: 61 34; 34: 35 33; 35: 34 66; 36: 37 24; 37: 36; "
    "38: 67 68 10 17 22 32 43 48 139; 39: 72 46 40; 40: 39 65 41; 41: 42 40 43; 42: 62 41; "
    "43: 41 44 10 17 22 32 38 48 139; 44: 43 45; 45: 44 53; 46: 63 39 47; 47: 46 48; "
    "48: 47 50 10 17 22 32 38 43 139; 49: 50 51; 50: 48 49; 51: 52 49; 52: 51 64; 53: 54 45; 54: 55 53; "
    "55: 54; 56: 72; 57: 12 13; 58: 19; 59: 68 24; 60: 28 29; 61: 33 32; 62: 42; 63: 46; 64: 52; 65: 40; "
    "66: 67 35; 67: 66 38; 68: 59 38; 69: 70 23; 70: 69 71; 71: 72 70; "
    "72: 71 39 1 27 91 94 105 114 125 157 139 113 80; 73: 1; 80: 81 82 83; 81: 80 84; 82: 80 85; 83: 80 86; "
    "84: 81 87; 85: 82 88; 86: 83 89; 87: 84 90; 88: 85 90; 89: 86 90; 91: 92; 92: 91 93; 93: 92; 94: 95; "
    "95: 94 96; 96: 95 97; 97: 96; 98: 99; 99: 98 101 100 102; 100: 99 103; 101: 99 103; 102: 99 103; "
    "103: 101 102 104 100; 104: 103; 105: 107 106 108; 106: 105 109; 107: 105 109; 108: 105 109; "
    "109: 106 107 108; 112: 113; 113: 112; 114: 115; 115: 114 116; 116: 115; 125: 126; 126: 125 127; "
    "127: 126 128; 128: 127; 134: 138; 135: 138; 136: 138; 137: 138; 138: 134 135 136 137 1 27 72; 139: 140; "
    "140: 139 141; 141: 140 142; 142: 141 143; 143: 142 144; 144: 143 145; 145: 144 146; 146: 145 147; "
    "147: 146 148; 148: 147; 157: 158 159; 158: 157 159; 159: 158 157; 162: 1 27 72; 167: 1 27 72";

std::vector<Maps> readLinks() {
  std::vector<Maps> links(mapCount);
  for (auto& entry : split(linkTable, "; ")) {
    const auto parts = split(entry, ": ");
    // An entry such as "2: 6 1" gives links[2] = {6, 1}. The order must be kept, because
    // stepBetween() uses the position in this list as the number of the door.
    for (auto& to : split(parts[1], " ")) links[std::size_t(*number(parts[0]))].push_back(int(*number(to)));
  }
  return links;
}
const Maps& linksOf(int map) {
  // The table is parsed at the first call only. The id must be from 0 to mapCount - 1; a map
  // without an entry has an empty list.
  static const auto links = readLinks();
  return links[std::size_t(map)];
}

int indexIn(const Maps& maps, int map) {
  const auto it = std::ranges::find(maps, map);
  return it == maps.end() ? -1 : int(it - maps.begin());
}

// The special areas. A headmaster takes characters to the first map of each.
const std::vector<Maps> specialAreas = {{91, 92, 93},    {94, 95, 96, 97},     {105, 106, 107, 108, 109},
                                        {114, 115, 116}, {125, 126, 127, 128}, {157, 158, 159}};

const Maps arenas = {75,  76,  77,  79,  80,  81,  82,  83,  84,  85,  86,  87,  88,  89,  90,  98,
                     99,  100, 101, 102, 103, 104, 110, 111, 117, 118, 119, 120, 121, 122, 123, 124,
                     129, 130, 131, 132, 133, 149, 150, 151, 152, 153, 154, 155, 156, 160, 161};

// ---- Trips with NPCs
const Maps schools = {1, 27, 72}, villages = {10, 17, 22, 32, 38, 43, 48, 138};
const Maps passDestinations = {138, 162, 167};  // a pass takes the character to these maps, a coachman takes it back

// What to choose in an NPC's menu to reach the map "to". stepBetween() copies the last three
// values into the step.
struct Transfer {
  int to, npc, menu, option;
};
constexpr Transfer fromVillage[] = {
    {10, NpcId::ferryman, 1, 0}, {138, NpcId::ferryman, 1, 0}, {17, NpcId::ferryman, 2, 0},
    {22, NpcId::ferryman, 3, 0}, {32, NpcId::ferryman, 4, 0},  {38, NpcId::ferryman, 5, 0},
    {43, NpcId::ferryman, 6, 0}, {48, NpcId::ferryman, 7, 0},  {139, NpcId::areaGuide, 2, 0}};
constexpr Transfer fromSchool[] = {
    {1, NpcId::coachman, 0, 0},     {27, NpcId::coachman, 1, 0},    {72, NpcId::coachman, 2, 0},
    {139, NpcId::areaGuide, 2, 0},  {80, NpcId::headmaster, 1, 1},  {91, NpcId::headmaster, 2, 1},
    {94, NpcId::headmaster, 2, 2},  {105, NpcId::headmaster, 2, 3}, {114, NpcId::headmaster, 2, 4},
    {125, NpcId::headmaster, 2, 5}, {157, NpcId::headmaster, 2, 6}, {MapId::stoneArea, NpcId::questMaster, 3, 0},
    {113, NpcId::questMaster, 4, 0}};
// The destination changes with the task, so "to" is only a placeholder here; stepBetween() takes
// the destination from its own argument.
constexpr Transfer toTaskMap = {-1, NpcId::questMaster, 0, 3};

// The id is checked against mapCount because search() uses it as an index. -1 means that there is
// no usable task map.
int taskMap() {
  const auto order = Char::findTaskOrder(0);
  return order && order->mapId >= 0 && order->mapId < mapCount ? order->mapId : -1;
}

const Transfer* transfer(int from, int to) {
  const bool isFromSchool = TileMap::isSchoolMap(from);
  // This comes before the tables and the doors, so the quest master is chosen for the task map
  // even if another NPC or a door leads there too.
  if (isFromSchool && !TileMap::isSchoolMap(to) && to == taskMap()) return &toTaskMap;
  const auto find = [&](auto& table) {
    const auto it = std::ranges::find(table, to, &Transfer::to);
    return it == std::end(table) ? nullptr : it;
  };
  // The way back from a pass destination to a school uses the same menu entries as a trip between
  // schools, so both share one table. Map 138 is also a village, but its ways to schools must be
  // found here, because fromVillage has none.
  if (isFromSchool || (indexIn(passDestinations, from) >= 0 && TileMap::isSchoolMap(to))) return find(fromSchool);
  return TileMap::isVillageMap(from) ? find(fromVillage) : nullptr;
}

// ---- Maps open to the character
struct Rule {
  // A main body below this level may not enter the maps of the rule.
  int level;
  Maps maps;
};
const std::vector<Rule> mainBodyRules = {{6, schools}, {15, {7}},  {17, {10, 32, 48}},
                                         {28, {38}},   {33, {43}}, {37, {17}}};
constexpr int levelBetweenSchools = 9;

bool mayGo(const Char& c, int from, int to) {
  if (!TileMap::isOnServer(to)) return false;
  // This holds for every character and comes before the exception for the task map. A main body at
  // level 7 may therefore walk into a school from another map, but can't travel from one school to
  // the next.
  if (TileMap::isSchoolMap(from) && TileMap::isSchoolMap(to) && c.level < levelBetweenSchools) return false;
  // mainBodyRules don't apply to the map of the current task, because the first task is at a school.
  const bool isSentThere = to == GameScr::getTaskMapId();
  return !c.isMainBody || isSentThere || std::ranges::none_of(mainBodyRules, [&](auto& rule) {
    return c.level < rule.level && indexIn(rule.maps, to) >= 0;
  });
}

Maps neighbours(const Char& c, int map) {
  Maps all;
  for (int to : linksOf(map))
    if (mayGo(c, map, to)) all.push_back(to);
  if (!TileMap::isSchoolMap(map)) return all;
  // The links that depend on the quest master. They skip the level rules of mayGo(), and
  // isOnServer() drops the -1 that taskMap() returns without a task. A map may now be in the list
  // twice, which does no harm, because search() takes it only once.
  for (int to : {taskMap(), int(MapId::stoneArea)})
    if (TileMap::isOnServer(to)) all.push_back(to);
  return all;
}

// Returns for each map the map before it on the shortest way from the map "from", or -1 if there is no way. If several
// maps could come before it, the lowest id is returned.
std::array<int, mapCount> search(const Char& c, int from, const TileMap::ClosedWays& closed) {
  std::array<int, mapCount> before;
  before.fill(-1);
  // The start counts as its own predecessor. It is then never entered again, and walking back
  // along the predecessors ends here.
  before[std::size_t(from)] = from;
  for (Maps edge = {from}; !edge.empty();) {
    Maps next;
    // Each round handles the maps that are one step further away. Sorting makes the lowest id
    // claim a shared neighbour first: from 99, the maps 100, 101 and 102 all lead to 103, and
    // before[103] becomes 100.
    std::ranges::sort(edge);
    for (int map : edge)
      for (int to : neighbours(c, map)) {
        // Skips maps already reached by a way that is as short or shorter. A closed way blocks one
        // direction only, and its time isn't looked at here.
        if (before[std::size_t(to)] >= 0 || closed.contains({map, to})) continue;
        before[std::size_t(to)] = map;
        next.push_back(to);
      }
    edge = std::move(next);
  }
  return before;
}

// True if the map has no doors and its first NPC takes the character out.
bool isLedOut(int map) { return map == 0 || map == 56 || map == 73; }

std::optional<TileMap::RouteStep> stepBetween(int from, int to) {
  using Step = TileMap::RouteStep;
  // The NPCs come first because their destinations are in the link table too. From map 10, map 17
  // is at position 2 of the list, but the ferryman leads there, not a door. For the same reason
  // isLedOut() is asked before the position is used.
  if (auto* t = transfer(from, to)) return Step{Step::Talk, to, -1, t->npc, t->menu, t->option};
  if (isLedOut(from)) return Step{Step::Escort, to};
  const int door = indexIn(linksOf(from), to);
  return door >= 0 ? std::optional(Step{Step::Door, to, door}) : std::nullopt;
}
}  // namespace

namespace TileMap {
// An id beyond the end of the list counts as present, so a list that is still empty closes no map.
bool isOnServer(int map) { return map >= 0 && (map >= mapNames.size() || !mapNames[map].empty()); }
bool isSchoolMap(int map) { return indexIn(schools, map) >= 0; }
bool isVillageMap(int map) { return indexIn(villages, map) >= 0; }
bool isArenaMap(int map) { return indexIn(arenas, map) >= 0; }
bool isSpecialAreaMap(int map) {
  return std::ranges::any_of(specialAreas, [&](auto& chain) { return indexIn(chain, map) >= 0; });
}

bool isOneWayArea(int map) { return isSpecialAreaMap(map) || isArenaMap(map); }

std::optional<RouteStep> nextStep(int from, int to, const ClosedWays& closed) {
  // The ids are checked first, since linksOf() and search() use them as indexes.
  if (from < 0 || from >= mapCount || to < 0 || to >= mapCount || linksOf(from).empty()) return {};
  const auto before = search(*Char::ownChar(), from, closed);
  // Otherwise the loop goes back to the map right after the start. For a way 1, 3, 4, 5 it changes
  // "to" from 5 to 4 to 3, and the step is the one from 1 to 3, door 1.
  if (before[std::size_t(to)] < 0) return {};
  while (before[std::size_t(to)] != from) to = before[std::size_t(to)];
  return stepBetween(from, to);
}

int nearestMap(int from, bool (*isWanted)(int)) {
  const auto before = search(*Char::ownChar(), from, {});
  // No way can have mapCount steps, so the first wanted map that can be reached replaces this
  // start value.
  int nearest = from, fewest = mapCount;
  for (int map = 0; map < mapCount; map++) {
    if (before[std::size_t(map)] < 0 || !isWanted(map)) continue;
    int steps = 0;
    for (int at = map; at != from; at = before[std::size_t(at)]) steps++;
    // The start itself has 0 steps and wins if it is wanted. With equal distances the lowest id
    // stays, because a later map must be strictly nearer.
    if (steps < fewest) nearest = map, fewest = steps;
  }
  return nearest;
}
}  // namespace TileMap
