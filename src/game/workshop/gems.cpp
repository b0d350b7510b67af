/*
 * Tells what a gem needs and gives at its level, reads the points it has from its options, and
 * picks gems from the bag to feed it. The choice builds on the other two: it works out the missing
 * points and collects gems until they are covered. The bag itself is not changed here.
 */
#include "game/workshop/gems.h"

#include <algorithm>
#include <array>

#include "game/workshop/upgrade_rules.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace GameScr {
GemLevel gemLevel(const Item& gem) {
  // The index is the gem's level: level 1 needs 200 points and gives 10. Levels outside the table
  // count as {0, 0}.
  static constexpr std::array<GemLevel, highestGemLevel + 1> levels{{{0, 0},
                                                                     {200, 10},
                                                                     {500, 20},
                                                                     {1000, 50},
                                                                     {2000, 100},
                                                                     {5000, 200},
                                                                     {10000, 500},
                                                                     {20000, 1000},
                                                                     {50000, 2000},
                                                                     {100000, 5000},
                                                                     {100000, 10000}}};
  return gem.upgrade >= 0 && gem.upgrade <= highestGemLevel ? levels[std::size_t(gem.upgrade)] : GemLevel{0, 0};
}

int gemPoints(const Item& gem) {
  constexpr int pointsOption = 104;
  return findOptionValue(gem, pointsOption).value_or(0);
}

Items gemsToFeed(const Ref<Item>& gem, int bestFed) {
  // One point more than the difference, and at least 1. A level 2 gem with 450 of 500 points
  // misses 51; a level 3 gem gives 50, so a second one is taken.
  int missing = std::max(1, gemLevel(*gem).pointsToNext - gemPoints(*gem) + 1);
  std::vector<Ref<Item>> fed;
  // Takes gems in the order of the bag without looking for the best fit, so the last one may bring
  // more than is missing.
  for (auto& other : Char::ownChar()->bag) {
    if (missing <= 0) break;
    if (!other || !other->isKind34() || other == gem || other->upgrade > bestFed) continue;
    const int points = gemLevel(*other).pointsWhenFed;
    if (points > 0) fed.push_back(other), missing -= points;
  }
  return {fed.begin(), fed.end()};
}
}  // namespace GameScr
