/*
 * Keeps one sum per account of damage that was announced but isn't shown yet: attacks add to it,
 * arrivals take from it, and new HP or leaving the map clear it.
 */
#include "world/characters/pending_damage.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "tabs/tab.h"
#include "world/characters/Char.h"

namespace {
struct Pending {
  std::int64_t damage = 0;
};
}  // namespace

void addPendingDamage(int hpLoss) { tab<Pending>().damage += std::max(0, hpLoss); }

int takePendingDamage(int hpLoss) {
  auto& pending = tab<Pending>().damage;
  // If setHp() has cleared the sum since the announcement, the arrival gets 0. With 30 pending, a
  // hit of 50 gets 30.
  const int missing = int(std::min<std::int64_t>(hpLoss, pending));
  pending -= std::max(0, missing);
  return missing;
}

void applyPendingDamage() {
  const auto left = std::exchange(tab<Pending>().damage, 0);
  const auto own = Char::peekOwnChar();
  // The result is at least 1 HP.
  if (own && left > 0 && !own->isDead()) own->hp = int(std::max<std::int64_t>(1, own->hp - left));
}

void setHp(Char& c, int hp) {
  c.hp = hp;
  if (c.isOwn) tab<Pending>().damage = 0;
}
