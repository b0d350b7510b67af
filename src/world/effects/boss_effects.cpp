/*
 * Chooses and places the effects of special monsters' attacks. The tables list, for monster
 * templates, the effects to show; showFrom() takes the first Look that names the monster's
 * template, and show() turns its entries into ServerEffects or a camera shake. Some ranged attacks
 * launch a MonsterDart instead. The public functions differ in the tables they use and in the
 * character they show the effects on.
 */
#include "world/effects/boss_effects.h"

#include <algorithm>
#include <vector>

#include "world/characters/Char.h"
#include "world/effects/MonsterDart.h"
#include "world/effects/ServerEffect.h"
#include "world/effects/hit_effects.h"

namespace {
enum Place {
  ON_TARGET,  // moves with the target
  AT_TARGET,
  AT_TARGET_TURNED,  // at the target, mirrored if the target is on the left
  TARGET_GROUND,     // below the target, at the height of the monster's home
  TARGET_MIDDLE,
  BESIDE,        // at the monster's side that faces the target
  CENTRE,        // on the monster; shows effectOnLeft if the target is on the left
  WITH_MONSTER,  // on the monster, looking the same way
  SHAKE
};

// The tables fill these fields in order: {TARGET_GROUND, 81, 2, -40, 24} plays effect 81 twice, 40
// pixels to the left of the target and 24 below the monster's home height. Some places leave
// fields unused: ON_TARGET ignores dx and dy, for example.
struct Shown {
  Place place;
  int effect = 0;
  int loops = 1;
  int dx = 0, dy = 0;
  int effectOnLeft = 0;
  bool isHalfUp = false;  // raised by half the monster's height
};

// A template belongs in one Look of a table at most, since a second one would never be reached.
struct Look {
  std::vector<int> templates;
  std::vector<Shown> effects;
};

// clang-format off
const std::vector<Look> melee{
    {{114}, {{ON_TARGET, 79, 3}}},
    {{115}, {{SHAKE}, {TARGET_GROUND, 81, 2, 0, 24}, {TARGET_GROUND, 81, 2, -40, 24}, {TARGET_GROUND, 81, 2, 40, 24}}},
    {{116}, {{SHAKE}, {CENTRE, 86, 1, 0, 5, 88, true},
             {TARGET_MIDDLE, 87, 2}, {TARGET_MIDDLE, 87, 2, -40}, {TARGET_MIDDLE, 87, 2, 40}}},
    {{138}, {{BESIDE, 89, 1, 0, -5, 0, true}, {ON_TARGET, 90, 2}}},
    {{139}, {{SHAKE}, {ON_TARGET, 91, 2}}},
    {{140, 144, 161, 163}, {{SHAKE}, {ON_TARGET, 112, 2}, {AT_TARGET, 109, 1, -40, -40}, {AT_TARGET, 109, 1, 40, -40},
                            {AT_TARGET, 109, 2, -20}, {AT_TARGET, 109, 2, 20}}},
    {{141, 162}, {{BESIDE, 108}, {WITH_MONSTER, 122}, {ON_TARGET, 91}}},
    {{160}, {{BESIDE, 123, 1, 0, -5}, {ON_TARGET, 91}}},
    {{164, 165}, {{BESIDE, 125}, {ON_TARGET, 90}}},
    {{166}, {{BESIDE, 108}}},
    {{167}, {{BESIDE, 125}}},
    {{198}, {{BESIDE, 143}}},
    {{199, 201}, {{BESIDE, 144}}},
    {{200}, {{BESIDE, 142}}},
    {{203}, {{BESIDE, 159}, {AT_TARGET, 156}}},
    {{204}, {{BESIDE, 159}, {AT_TARGET, 173}}},
    {{209}, {{CENTRE, 108, 1, 0, 0, 108}}},
    {{210}, {{CENTRE, 142, 1, 0, 0, 142}}},
};

// Templates 114, 115, 139, 144 and 163 would have no effect here, as showBossRanged() returns
// after launching their darts.
const std::vector<Look> ranged{
    {{116}, {{ON_TARGET, 84, 2}}},
    {{138}, {{SHAKE}, {ON_TARGET, 83, 2}}},
    {{140, 161}, {{SHAKE}, {ON_TARGET, 110, 2}, {AT_TARGET, 104, 2, -20}, {AT_TARGET, 104, 2, 20}}},
    {{141, 162}, {{SHAKE}, {ON_TARGET, 121}}},
    {{160}, {{ON_TARGET, 124, 2}}},
    {{164, 165}, {{ON_TARGET, 126}}},
    {{166}, {{AT_TARGET, 92, 1, 5}, {AT_TARGET, 92, 1, -5}, {ON_TARGET, 92}}},
    {{167}, {{AT_TARGET, 112, 1, 5}, {AT_TARGET, 112, 1, -5}, {ON_TARGET, 112}}},
    {{198}, {{AT_TARGET, 142, 1, 5}, {AT_TARGET, 142, 1, -5}, {ON_TARGET, 142}}},
    {{199}, {{AT_TARGET, 143, 1, 5}, {AT_TARGET, 143, 1, -5}, {ON_TARGET, 143}}},
    {{200}, {{AT_TARGET, 144, 1, 5}, {AT_TARGET, 144, 1, -5}, {ON_TARGET, 144}}},
    {{201}, {{AT_TARGET, 108, 1, 5}, {AT_TARGET, 108, 1, -5}, {ON_TARGET, 108}}},
    {{203}, {{AT_TARGET, 149, 1, 5}, {AT_TARGET, 149, 1, -5}, {ON_TARGET, 149}, {ON_TARGET, 156}}},
    {{204}, {{AT_TARGET, 153, 1, 5}, {AT_TARGET, 153, 1, -5}, {ON_TARGET, 153}, {ON_TARGET, 173}}},
};
const std::vector<Look> harmless{
    {{209}, {{AT_TARGET_TURNED, 179}}},
    {{210}, {{AT_TARGET_TURNED, 178}}},
};

// Mob::addTemplateEffect() shows these effects on the player's own character.
const std::vector<Look> onOwnChar{
    {{115}, {{ON_TARGET, 81}}}, {{116}, {{ON_TARGET, 84}}}, {{138}, {{ON_TARGET, 90}}}, {{139}, {{ON_TARGET, 91}}},
    {{140, 161}, {{ON_TARGET, 110, 2}}}, {{141, 144, 162, 163}, {{ON_TARGET, 121}}}, {{160}, {{ON_TARGET, 124}}},
};
// Monsters that aren't in onOwnChar show these effects on their target instead.
const std::vector<Look> onTarget{{{164, 165}, {{ON_TARGET, 126}}}, {{166}, {{ON_TARGET, 103}}}};
// clang-format on

void show(const Mob& m, const Ref<Char>& target, const Shown& s) {
  // Used by the places at the monster. With dy -5, isHalfUp and a height of 60, the effect is 35
  // above the monster's y.
  const int x = m.getX(), y = m.getY() + s.dy - (s.isHalfUp ? m.height / 2 : 0);
  const int tx = target->getX() + s.dx, ty = target->getY();
  const bool isOnRight = target->getX() > x;
  const int side = isOnRight ? 1 : -1;
  switch (s.place) {
    case ON_TARGET: return ServerEffect::addOnChar(s.effect, target, s.loops);
    case AT_TARGET: return ServerEffect::addAt(s.effect, tx, ty + s.dy, s.loops);
    case AT_TARGET_TURNED: return ServerEffect::addAtFacing(s.effect, tx, ty, s.loops, side);
    case TARGET_GROUND: return ServerEffect::addAt(s.effect, tx, m.homeY + s.dy, s.loops);
    case TARGET_MIDDLE: return ServerEffect::addAt(s.effect, tx, ty - target->height / 2, s.loops);
    case BESIDE: return ServerEffect::addAtFacing(s.effect, x + side * (m.width / 2), y, s.loops, side);
    case CENTRE:
      // Two different effects are drawn as they are, one for each side, like 86 and 88. If both
      // are the same, as with 108, it is mirrored for a target on the left.
      return ServerEffect::addAtFacing(isOnRight ? s.effect : s.effectOnLeft, x, y, s.loops,
                                       s.effect == s.effectOnLeft ? side : 1);
    case WITH_MONSTER: return ServerEffect::addAtFacing(s.effect, x, y, s.loops, m.dir > 0 ? 1 : -1);
    case SHAKE:
      if (target->isOwn) GameScr::startCameraShake();
      return;
  }
}

// True if the table knows the template, whatever its entries show. Without a target nothing is
// shown and the answer is false.
bool showFrom(const std::vector<Look>& table, const Mob& m, const Ref<Char>& target) {
  if (!target) return false;
  for (auto& look : table) {
    if (std::ranges::count(look.templates, m.templateId) == 0) continue;
    for (auto& effect : look.effects) show(m, target, effect);
    return true;
  }
  return false;
}

// The dart is launched as a boss's, so it has no trail and takes its icon from the template.
// Without a target none is launched.
void launchDart(const Mob& m, int ahead, int up) {
  MonsterDart::launchAtChar(m.getX() + ahead * m.dir - ahead, m.getY() - up, true, m.rank, m.templateId, m.damage,
                            m.damageMp, m.targetChar.get());
}
}  // namespace

void showBossMelee(const Mob& m) { showFrom(melee, m, m.targetChar.get()); }

// False after a dart, which applies its damage when it arrives, and for the harmless attacks. True
// for the rest, even if `ranged` has no entry for the template.
bool showBossRanged(const Mob& m) {
  switch (m.templateId) {
    case 114:
    case 115:
    case 144:
    case 163: launchDart(m, 15, 20); return false;
    case 139: launchDart(m, 30, 30); return false;
    default: break;
  }
  if (showFrom(harmless, m, m.targetChar.get())) return false;
  showFrom(ranged, m, m.targetChar.get());
  return true;
}

void Mob::addTemplateEffect() {
  // Without an own character, showFrom() answers false and the target's table is tried as well.
  if (!showFrom(onOwnChar, *this, Char::ownChar())) showFrom(onTarget, *this, targetChar.get());
}
