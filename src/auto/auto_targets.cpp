// Chooses the monster that automatic play fights next, and the place to fight it from.
#include <algorithm>
#include <array>
#include <cstdlib>
#include <set>
#include <tuple>
#include <vector>

#include "auto/Auto.h"
#include "auto/own_accounts.h"
#include "auto/steps/AutoMobAvoid.h"
#include "auto/steps/home.h"
#include "panel/GameScr.h"
#include "settings/ClientSettings.h"
#include "tabs/ClientManager.h"
#include "tiles/TileMap.h"
#include "tiles/tiles.h"
#include "world/characters/Char.h"
#include "world/kinds.h"
#include "world/monsters/Mob.h"

namespace {
struct Point {
  int x, y;
  bool operator==(const Point&) const = default;
};

// Monsters whose home is a place where the character can't stand, with the ground beside it.
struct Ledge {
  int map;
  Point home, ground;
};
constexpr std::array ledges{
    Ledge{35, {1284, 528}, {1308, 552}}, Ledge{35, {1836, 648}, {1812, 672}}, Ledge{35, {1428, 528}, {1452, 552}},
    Ledge{37, {732, 600}, {756, 600}},   Ledge{37, {756, 576}, {756, 600}},   Ledge{37, {828, 360}, {852, 384}},
    Ledge{37, {852, 360}, {852, 384}},   Ledge{37, {876, 408}, {900, 432}},   Ledge{37, {900, 408}, {900, 432}},
    Ledge{37, {876, 624}, {924, 648}},   Ledge{37, {924, 624}, {924, 648}}};

Point groundBeside(const Mob& mob) {
  const Point home{mob.homeX, mob.homeY};
  for (auto& ledge : ledges)
    if (ledge.map == TileMap::getMapId() && ledge.home == home) return ledge.ground;
  return home;
}

// True if the player's list of monster ids allows this monster. It allows all if it is switched off or empty.
bool isListed(const Mob& mob, const Preferences& settings) {
  const bool isWanted = settings.DanhQuaiTheoId && std::ranges::any_of(settings.mobIds, [](int id) { return id > 0; });
  return !isWanted || (mob.templateId > 0 && std::ranges::count(settings.mobIds, mob.templateId) > 0);
}

template <class A, class B>
std::int64_t squaredDistance(const A& a, const B& b) {
  const std::int64_t dx = a.getX() - b.getX(), dy = a.getY() - b.getY();
  return dx * dx + dy * dy;
}

bool isInReach(const Char& own, const Mob& mob) {
  const int extra = own.state == Char::STATE_RUN ? 30 : 10;
  return std::abs(mob.homeX - own.x) <= own.skillRangeX() + extra &&
         std::abs(mob.homeY - own.y) <= own.skillRangeY() + extra;
}

// The monsters on this map that other accounts of this window are fighting.
std::set<int> mobsOfOwnAccounts() {
  std::set<int> mobs;
  for (auto& player : GameScr::getCharsInMap()) {
    const int tab = player ? tabOf(player->name) : -1;
    const auto mob = tab >= 0 ? ClientManager::contextAt(tab)->ownChar->mobFocus.get() : nullptr;
    if (mob) mobs.insert(mob->mobId);
  }
  return mobs;
}
}  // namespace

bool Auto::IsWantedKind(int mobTemplate) { return mobTemplate != -1 || isDoingTasks(); }

bool Auto::IsValidTarget(const Ref<Mob>& mob, int mobTemplate, int mobId) const {
  const auto& settings = ClientSettings::getPreferences();
  const bool isKindWanted = IsWantedKind(mobTemplate);
  if (!mob || !mob->isAlive() || !(isKindWanted || isListed(*mob, settings)) || !AutoMobAvoid::IsSafeTarget(mob))
    return false;
  if (IsIgnoredTarget(mob)) return false;
  if (settings.PriorityBoss && mob->isSpecial()) return true;
  if ((mobTemplate != -1 && mobTemplate != mob->templateId) || (mobId != -1 && mobId != mob->mobId)) return false;
  switch (mob->rank) {
    case MobRank::beast: return false;
    case MobRank::elite: return settings.IsTinhAnh;
    case MobRank::chief: return settings.IsThuLinh;
    default: return mob->isBoss || isKindWanted || (settings.IsDanhQuai && !settings.SanBoss);
  }
}

Ref<Mob> Auto::FindPriorityTarget(int mobTemplate, int mobId) const {
  if (IsBossHunt() || !ClientSettings::getPreferences().PriorityBoss) return nullptr;
  const auto own = Char::ownChar();
  const auto isWanted = [&](const Ref<Mob>& mob) {
    return mob && mob->isSpecial() && IsValidTarget(mob, mobTemplate, mobId);
  };
  if (const auto current = own->mobFocus.get(); isWanted(current) && GameScr::getMobs().contains(current))
    return current;
  Ref<Mob> nearest;
  for (auto& mob : GameScr::getMobs())
    if (isWanted(mob) && (!nearest || squaredDistance(*own, *mob) < squaredDistance(*own, *nearest))) nearest = mob;
  return nearest;
}

// Chooses a monster with priority (FindPriorityTarget), otherwise the nearest that can be reached, because every 50
// pixels of the way cost a request. Monsters in the air come last, unless they are in reach from here.
// Accounts of this window choose different monsters. If all hit the same one, only the fastest account would gain from
// it. An account that is badly hurt helps the others until it has recovered; alone it would die again and again.
Ref<Mob> Auto::Fight(int mobTemplate, int mobId) {
  if (auto mob = FindPriorityTarget(mobTemplate, mobId); mob && FocusMob(mob)) return mob;
  std::vector<Ref<Mob>> mobs;
  for (auto& mob : GameScr::getMobs())
    if (IsValidTarget(mob, mobTemplate, mobId)) mobs.push_back(mob);
  const auto taken = mobsOfOwnAccounts();
  const auto own = Char::ownChar();
  const bool isHurt = own->hp < own->maxHp / 2;
  std::ranges::sort(mobs, {}, [&](auto& mob) {
    const bool isInAir = !isInReach(*own, *mob) && !TileMap::hasTileBits(mob->homeX, mob->homeY, TileMap::TILE_GROUND);
    return std::tuple{taken.contains(mob->mobId) != isHurt, isInAir, squaredDistance(*own, *mob)};
  });
  const auto reached = std::ranges::find_if(mobs, [&](auto& mob) { return FocusMob(mob); });
  return reached == mobs.end() ? nullptr : *reached;
}

bool Auto::FocusMob(const Ref<Mob>& mob) {
  const auto own = Char::ownChar();
  const auto ground = groundBeside(*mob);
  int x = 0, y = 0;
  const bool isReached = isInReach(*own, *mob) || (TileMap::findStandPoint(ground.x, ground.y, x, y) &&
                                                   ((own->x == x && own->y == y) || Char::stepTo(x, y)));
  own->mobFocus = isReached ? mob : Ref<Mob>();
  return isReached;
}
