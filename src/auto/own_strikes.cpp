/*
 * Predicts whether blows already sent will kill a monster, so that the character needn't wait for
 * the server. begin notes each blow, answered replaces the guess with the real damage, and
 * willFell adds up what is still open.
 */
#include "auto/own_strikes.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "auto/bag/AutoLoot.h"
#include "auto/glory/AutoGlory.h"
#include "base/environment.h"
#include "tabs/tab.h"
#include "world/Mob.h"

namespace {
constexpr int lostMs = 1500;  // then it is struck again

struct Strike {
  Weak<Mob> mob;
  int skill = -1;
  std::int64_t until = 0;
};
struct State {
  enum { endsWithCharacter };
  std::vector<Strike> underWay;
  std::map<std::pair<int, int>, std::int64_t> damage;  // the last one, by skill and kind of monster
};
}  // namespace

void own_strikes::begin(const Ref<Mob>& mob, int skillId) {
  auto& strikes = tab<State>().underWay;
  std::erase_if(strikes, [](auto& one) { return steadyMs() >= one.until; });
  strikes.push_back({mob, skillId, steadyMs() + lostMs});
}

void own_strikes::answered(const Ref<Mob>& mob, std::int64_t damage) {
  auto& s = tab<State>();
  // Blows are stored in the order they were struck, so the answer goes to the oldest one on this
  // monster.
  const auto first = std::ranges::find_if(s.underWay, [&](auto& one) { return one.mob.get() == mob; });
  if (first == s.underWay.end()) return;
  s.damage[{first->skill, mob->templateId}] = damage;
  // A living monster may have more blows to be answered; for a dead one they are all dropped.
  if (mob->isAlive()) s.underWay.erase(first);
  else std::erase_if(s.underWay, [&](auto& one) { return one.mob.get() == mob; });
}

bool own_strikes::willFell(const Ref<Mob>& mob) {
  if (!AutoLoot::IsOn(AutoLoot::Nothing) || AutoGlory::IsYenPickupPhase()) return false;
  auto& s = tab<State>();
  std::int64_t damage = 0;
  // A skill not yet measured on this kind adds 0. With 500 HP left and a last damage of 300, one
  // open blow gives false, two give 600 and true.
  for (auto& one : s.underWay)
    if (one.mob.get() == mob && steadyMs() < one.until) damage += s.damage[{one.skill, mob->templateId}];
  return damage > 0 && damage >= mob->currentHp;
}
