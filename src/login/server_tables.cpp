/*
 * Lets accounts on different servers find their own game data in the same global variables, by
 * swapping whole sets of tables in and out. open() adds a set for the running TAB's server, and
 * followTab() does the swap when the TAB at work needs another set than the one in use. The owner
 * always names the server whose tables are in the globals. As long as there is one server, nothing
 * is swapped.
 */
#include "login/server_tables.h"

#include <map>
#include <tuple>

#include "game/character/game_data.h"
#include "map/TileMap.h"
#include "platform/played_server.h"
#include "tabs/working_tab.h"
#include "world/Arrow.h"
#include "world/CharPartInfo.h"
#include "world/Effect.h"
#include "world/EffectCharPaint.h"
#include "world/ItemOption.h"
#include "world/ItemTemplate.h"
#include "world/Mob.h"
#include "world/MobTemplate.h"
#include "world/NClass.h"
#include "world/Npc.h"
#include "world/Part.h"
#include "world/Skill.h"
#include "world/SkillPaint.h"
#include "world/shared_tables.h"

namespace {
// The list of everything that differs by server. Tables takes its types and their order from here,
// so a new table needs only an entry in this list; without one it would be shared by all servers.
// The loading state is listed too, so it travels with the data that it describes.
auto inUse() {
  using namespace GameScr;
  using Parts = CharPartInfo;
  return std::tie(ServerTables::packages, ServerTables::areLooksLoaded, parts, effectPaints, arrowPaints, skillPaints,
                  classes, optionTemplates, skillOptionTemplates, levelExp, taskMaps, taskNpcs, stoneValues,
                  armorUpgradePoints, jewelryUpgradePoints, weaponUpgradePoints, armorUpgradeCosts, jewelryUpgradeCosts,
                  weaponUpgradeCosts, stoneRefineCosts, carefulUpgradeGold, upgradeChances, itemTable(), skillTable(),
                  TileMap::mapNames, Npc::npcTemplates, Mob::arrMobTemplate, Effect::templates, iconTable(),
                  Parts::tableA1, Parts::tableA2, Parts::tableA3, Parts::tableB1, Parts::tableB2, Parts::tableB3,
                  Parts::pairTable, Parts::mountFrameTable);
}

// Declared without a body, because only decltype uses it: it turns a tuple of references into one
// of values.
template <class... T>
std::tuple<T...> valuesOf(std::tuple<T&...>);
using Tables = decltype(valuesOf(inUse()));

std::map<std::string, Tables> sets;  // by server; that of the owner is in use and empty here
std::string owner;

void exchange(Tables& set) {
  [&]<std::size_t... i>(std::index_sequence<i...>) {
    auto now = inUse();
    (std::swap(std::get<i>(now), std::get<i>(set)), ...);
  }
  (std::make_index_sequence<std::tuple_size_v<Tables>>());
}

void followTab() {
  const auto wanted = sets.find(playedServer());
  if (wanted == sets.end() || wanted->first == owner) return;
  // The order matters. With A in use and B wanted, the first swap puts A's tables into A's empty
  // set, and the second brings in B's and leaves B's set empty. The other way round, B's tables
  // would end up in A's set.
  exchange(sets[owner]);
  exchange(wanted->second);
  owner = wanted->first;
}
}  // namespace

void ServerTables::open() {
  const auto server = playedServer();
  // The first server simply takes over what is in the globals.
  if (sets.empty()) owner = server;
  sets.try_emplace(server);
  if (sets.size() > 1) onWorkingTab = followTab;
  followTab();
}
