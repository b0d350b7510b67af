/*
 * Keeps a sum of announced damage for each tab, which later calls take from, apply at once or
 * clear.
 */
#include "world/pending_damage.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "tabs/tab.h"
#include "world/Char.h"

namespace {
struct Blows {
  std::int64_t underWay = 0;
};
}  // namespace

void addPendingDamage(int hpLoss) { tab<Blows>().underWay += std::max(0, hpLoss); }

int takePendingDamage(int hpLoss) {
  auto& underWay = tab<Blows>().underWay;
  // With 20 under way, a blow of 30 gives 20 and leaves 0.
  const int missing = int(std::min<std::int64_t>(hpLoss, underWay));
  underWay -= std::max(0, missing);
  return missing;
}

void applyPendingDamage() {
  const auto left = std::exchange(tab<Blows>().underWay, 0);
  const auto own = Char::peekOwnChar();
  // At least 1 is left.
  if (own && left > 0 && !own->isDead()) own->hp = int(std::max<std::int64_t>(1, own->hp - left));
}

void setHp(Char& c, int hp) {
  c.hp = hp;
  if (c.isOwn) tab<Blows>().underWay = 0;
}
