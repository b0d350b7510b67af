/*
 * Splits an experience total into a level and a rest by subtracting the costs in levelExp one by
 * one, and sums those costs for the way back.
 */
#include "game/character/experience.h"

#include <algorithm>
#include <numeric>

#include "world/characters/Char.h"
#include "world/game_tables.h"

namespace GameScr {
LevelProgress levelFromExp(std::int64_t totalExp) {
  // With costs of 100 and 200, a total of 150 gives level 1 and 50 left. A total of 350 gives
  // level 2, where the table ends, and 50 left.
  LevelProgress p{0, totalExp};
  while (p.level < levelExp.size() && p.exp >= levelExp[p.level]) p.exp -= levelExp[p.level++];
  return p;
}

std::int64_t totalExpToLevel(int level) {
  // The cost of the given level counts too, hence the + 1. The clamp keeps the end inside the
  // table.
  const auto end = levelExp.begin() + std::clamp(level + 1, 0, levelExp.size());
  return std::accumulate(levelExp.begin(), end, std::int64_t(0));
}

void setOwnExp(std::int64_t totalExp, bool setLevel) {
  const auto progress = levelFromExp(totalExp);
  auto own = Char::ownChar();
  own->exp = progress.exp;
  if (setLevel) own->level = progress.level;
}
}  // namespace GameScr
