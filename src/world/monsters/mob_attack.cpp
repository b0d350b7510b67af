/*
 * Runs a monster's attack from the announcement to the return home. The setters store the target
 * and the kind of attack; updateMobAttack() then picks one of four routines on each tick, while
 * updateMobShot() flies a monster into its shot target. In an attack, `stateTick` holds a Phase
 * and `speedX` counts ticks. `hitPending` is shared by all routes to the damage and keeps it from
 * being done twice.
 */
#include "world/monsters/mob_attack.h"

#include <algorithm>
#include <cstdlib>

#include "ui/GameCanvas.h"
#include "world/characters/BuNhin.h"
#include "world/characters/Char.h"
#include "world/characters/pending_damage.h"
#include "world/effects/EffectAuto.h"
#include "world/effects/MonsterDart.h"
#include "world/effects/ServerEffect.h"
#include "world/effects/boss_effects.h"
#include "world/effects/hit_effects.h"
#include "world/kinds.h"
#include "world/monsters/MobTemplate.h"
#include "world/monsters/mob_frames.h"

namespace {
enum Phase { CLOSING_IN, GOING_HOME };
constexpr int longestApproach = 12;
constexpr int defaultShotEffect = 59;

int tick() { return GameCanvas::gameTick; }

struct Point {
  int x = 0, y = 0;
};

// Leaves `p` unchanged and returns false if the target no longer exists, which the weak references
// allow at any tick.
bool findTarget(const Mob& m, Point& p) {
  if (m.targetKind == 1) {
    auto dummy = m.targetDummy.get();
    if (dummy) p = {dummy->x, dummy->y};
    return bool(dummy);
  }
  auto c = m.targetChar.get();
  if (c) p = {c->getX(), c->getY()};
  return bool(c);
}

// A character has priority if both shot targets are set.
bool findShotTarget(const Mob& m, Point& p) {
  if (auto c = m.shotTargetChar.get()) {
    p = {c->getX(), c->getY()};
    return true;
  }
  auto other = m.shotTargetMob.get();
  if (other) p = {other->getX(), other->getY()};
  return bool(other);
}

bool canWalk(const Mob& m, const MobTemplate& t) { return t.kind != 0 && !m.isHeld && !m.isFrozen && !m.isDazed; }

// Covers a quarter of the way each tick. A monster that can't walk and is away from home stays in
// the attack until it can move again.
void goHome(Mob& m, const MobTemplate& t) {
  if (canWalk(m, t)) {
    m.x += (m.homeX - m.x) / 4;
    m.y += (m.homeY - m.y) / 4;
  }
  // Whole-number division makes the step 0 once the gap is below 4 pixels, so waiting for the
  // exact home position could last forever.
  if (std::abs(m.homeX - m.x) > 4 || std::abs(m.homeY - m.y) > 4) return;
  m.speedX = 0;
  m.status = Mob::STANDING;
  m.stateTick = 0;
  if (m.isBoss) m.seqIndex = 0;
}

// Moves a third of the way: a gap of 60 pixels gives a step of 20. Going further from home than
// rangeMove ends the approach.
void lunge(Mob& m, const MobTemplate& t, int targetX) {
  if (canWalk(m, t)) m.x += (targetX - m.x) / 3;
  if (std::abs(m.x - m.homeX) > std::max(0, t.rangeMove)) m.stateTick = GOING_HOME;
}

// Null if the template has no such sequence or an empty one, so callers may read entry 0 of a
// result.
const Array<int>* attackSequence(const MobTemplate& t, int number) {
  const bool exists = number >= 0 && number < t.attackSequences.size() && !t.attackSequences[number].empty();
  return exists ? &t.attackSequences[number] : nullptr;
}

// ---- The ordinary attack

bool isOneOf(int v, std::initializer_list<int> list) { return std::ranges::count(list, v) > 0; }

int approachFrame(const Mob& m, const MobTemplate& t) {
  const int id = m.templateId;
  if (isOneOf(id, {MobId::lurker, 174, 187})) return attackFrame(m, tick());
  if (isOneOf(id, {173, 180, 181, 183, 184, 188, 192, 194, MobId::egg})) return 3;
  if (id == MobId::burrower) return 7;
  if (isOneOf(id, {MobId::hider, MobId::prowler, MobId::digger, 209, 210})) return 6;
  if (id == 193) return 4;
  // Changes the picture every two ticks. For kind 5 the second one is frame 3, which makes
  // updateAttack() strike.
  if (tick() % 4 < 2) return 1;
  return t.kind == 5 ? 3 : 0;
}

int strikeFrame(const Mob& m, const MobTemplate& t) {
  const int id = m.templateId;
  if (isOneOf(id, {MobId::lurker, MobId::hider, MobId::prowler, MobId::digger})) return 6;
  if (isOneOf(id, {173, 180, 181, 183, 184, MobId::egg})) return 3;
  if (isOneOf(id, {174, 187})) return attackFrame(m, tick());
  if (id == MobId::burrower) return 7;
  return t.images.size() == 3 ? 0 : 3;
}

void advanceBoss(Mob& m, const MobTemplate& t, int dx, int dy) {
  // Sequence 1 needs both distances to be large: 60 across and 5 down still counts as near.
  const auto* sequence = attackSequence(t, dx < 48 || dy < 10 ? 0 : 1);
  if (!sequence) return;
  if (++m.seqIndex >= sequence->size()) m.seqIndex = 0;
  m.frame = (*sequence)[m.seqIndex];
}

// The order of the steps in updateAttack() matters here, because whatever has set GOING_HOME in
// this tick triggers the hit. If nothing else does, the 13th tick forces it, so the approach can't
// go on endlessly.
bool isHitMoment(const Mob& m, const MobTemplate& t, int dx, int dy) {
  if (m.stateTick == GOING_HOME || m.speedX > longestApproach) return true;
  if (m.isBoss && dx <= 47 && dy <= 14) return true;
  if (dx <= 11 && dy <= 11) return true;
  const auto* sequence = isOneOf(m.templateId, {166, 167}) ? attackSequence(t, 0) : nullptr;
  // With 8 entries, the hit comes at index 6, the last but one.
  return sequence && m.seqIndex + 2 == sequence->size();
}

// The dummy exists here, because findTarget() has found it in the same tick.
void hitDummy(Mob& m, int dx, int dy) {
  auto dummy = m.targetDummy.get();
  if (dx <= 23 && dy <= 14) return dummy->onHit();
  MonsterDart::launchAtDummy(m.getX() - 5, m.getY() + 10 * m.dir - (m.isBoss ? 20 : 0), dummy);
}

// In reach, the damage is done at once. Further away, an ordinary monster launches a dart that
// takes the damage along, and for a boss showBossRanged() decides whether it is done now.
void hitChar(Mob& m, int dx, int dy) {
  if (dx <= (m.isBoss ? 47 : 23) && dy < 15) {
    deliverDamage(m);
    if (m.isBoss) showBossMelee(m);
  } else if (m.isBoss) {
    if (showBossRanged(m)) deliverDamage(m);
  } else {
    MonsterDart::launchAtChar(m.getX() - 5, m.getY() + 10 * m.dir, false, m.level, m.templateId, m.damage, m.damageMp,
                              m.targetChar.get());
  }
}

void updateAttack(Mob& m, const MobTemplate& t) {
  m.frame = approachFrame(m, t);
  if (m.stateTick == GOING_HOME) return goHome(m, t);
  if (m.stateTick != CLOSING_IN) return;
  Point target;
  if (!findTarget(m, target)) {
    m.stateTick = GOING_HOME;
    return;
  }
  // Position and distances are taken before the step, so the choice between a blow and a dart
  // doesn't depend on how far lunge() moves the monster.
  const int x = m.getX(), y = m.getY();
  const int dx = std::abs(target.x - x), dy = std::abs(target.y - y);
  if (dx < 24 || t.kind == 0) m.frame = strikeFrame(m, t);
  if (m.isBoss) {
    if (dx < 48 || t.kind == 0) m.frame = t.images.size() == 3 ? 0 : 3;
    advanceBoss(m, t, dx, dy);
  }
  // These frames end the approach, and isHitMoment() then lets the hit happen in this same tick.
  // Template 173, if it isn't a boss, shows frame 3 from the start and so hits in the first tick
  // from any distance.
  if (isOneOf(m.frame, {3, 6, 7})) m.stateTick = GOING_HOME;
  lunge(m, t, target.x);
  if (t.kind >= 4 && t.kind <= 5 && !m.isHeld) m.y += (target.y - y) / 20;
  m.speedX++;
  if (isHitMoment(m, t, dx, dy)) {
    m.stateTick = GOING_HOME;
    if (m.targetKind == 1) hitDummy(m, dx, dy);
    else hitChar(m, dx, dy);
    // A dart may still be on its way with the damage; a later deliverDamage() must not do it
    // again.
    m.hitPending = false;
  }
  m.dir = x < target.x ? 1 : -1;
}

// Bosses with a template above 210 play their whole sequence. Mob::update() does the damage after the attack.
void updateBossAttack(Mob& m, const MobTemplate& t) {
  if (m.stateTick == GOING_HOME) return goHome(m, t);
  Point target;
  const bool hasTarget = findTarget(m, target);
  // Without a target these distances mean nothing, but the check below returns before they matter.
  const int dx = std::abs(target.x - m.getX()), dy = std::abs(target.y - m.getY());
  const auto* sequence = attackSequence(t, dx < 48 || dy < 10 ? 0 : 1);
  if (!hasTarget || !sequence) {
    m.stateTick = GOING_HOME;
    return;
  }
  // Each entry lasts two ticks, so 6 entries take about 12.
  if (tick() % 2 == 0) m.seqIndex++;
  // The index is reset before it is used below. This also covers a switch to a shorter sequence
  // when the distance to the target changes.
  if (m.seqIndex >= sequence->size()) {
    m.stateTick = GOING_HOME;
    m.seqIndex = 0;
  }
  m.frame = (*sequence)[m.seqIndex];
}

// ---- Attacks that are an effect at the target

void showShot(const Mob& m, int x, int y) {
  // Attacks by effect store 0 for left, but the effects get -1.
  const int dir = m.dir > 0 ? 1 : -1;
  if (m.shotEffectKind == 1 && m.shotEffectId >= 0) EffectAuto::add(m.shotEffectId, x, y, 1, -1, dir);
  else if (m.shotEffectKind == 0)
    ServerEffect::addAtFacing(m.shotEffectId >= 0 ? m.shotEffectId : defaultShotEffect, x, y, 1, dir);
}

// Ends the attack on the spot, without the way home. The targets must be cleared, or
// updateMobShot() would set a boss attacking again.
void endShotAttack(Mob& m) {
  m.seqIndex = 0;
  m.status = Mob::STANDING;
  m.shotTargetMob = nullptr;
  m.shotTargetChar = nullptr;
  m.stateTick = 0;
  m.speedX = 0;
}

// Plays an attack sequence. Near the end of the sequence, starts the effect at the target.
void playShotSequence(Mob& m, const MobTemplate& t, const Point& target, int entriesBeforeEnd) {
  const auto* sequence = attackSequence(t, m.shotSequence);
  if (!sequence || ++m.seqIndex >= sequence->size()) return endShotAttack(m);
  // With 8 entries, a value of 2 starts the effect at index 6 and a value of 1 at index 7. The
  // index goes up by one per call, so it starts only once.
  if (m.seqIndex + entriesBeforeEnd == sequence->size()) showShot(m, target.x, target.y);
  m.frame = (*sequence)[m.seqIndex];
}

// A boss plays its sequence over several ticks. Other monsters make one lunge, show the effect and
// turn for home, all in a single tick.
void updateEffectAttack(Mob& m, const MobTemplate& t) {
  if (m.stateTick == GOING_HOME) return goHome(m, t);
  auto c = m.targetChar.get();
  if (!c) {
    m.stateTick = GOING_HOME;
    return;
  }
  const Point target{c->getX(), c->getY()};
  if (t.speed > 0) m.dir = m.getX() < target.x ? 1 : 0;
  if (m.isBoss) return playShotSequence(m, t, target, 1);
  lunge(m, t, target.x);
  showShot(m, target.x, target.y);
  m.stateTick = GOING_HOME;
}

// An ordinary monster only turns to its target here; updateMobShot() does its flying.
void updateShotAttack(Mob& m, const MobTemplate& t) {
  Point target;
  if (m.stateTick == GOING_HOME || !findShotTarget(m, target)) return goHome(m, t);
  m.dir = m.getX() < target.x ? 1 : 0;
  if (m.isBoss) playShotSequence(m, t, target, 2);
}

// Moves the monster towards its target. True when it has arrived, or if the target is dead.
bool flyTo(Mob& m, const Point& target, bool isTargetDead) {
  const int dx = target.x - m.getX(), dy = target.y - m.getY();
  m.x += dx / 4;
  m.y += dy / 4;
  m.dir = dx > 0 ? 1 : 0;
  if (!isTargetDead && (std::abs(dx) >= 20 || std::abs(dy) >= 20)) return false;
  showShot(m, target.x, target.y);
  return true;
}
}  // namespace

// Further calls for the same attack do nothing. The character is fetched before targetChar is
// cleared, since it is still needed for the damage; if it is gone, the damage is dropped.
void deliverDamage(Mob& m) {
  if (!m.hitPending) return;
  m.hitPending = false;
  auto c = m.targetChar.get();
  if (m.status != Mob::ATTACKING) m.targetChar = nullptr;
  if (c) c->applyDamage(m.damage, m.damageMp, m.isBoss, m.templateId);
}

// Shot targets come first because a shot can have an effect id too, which would otherwise lead to
// updateEffectAttack().
void updateMobAttack(Mob& m, const MobTemplate& t) {
  if (m.shotTargetMob || m.shotTargetChar) return updateShotAttack(m, t);
  if (m.shotEffectId >= 0) return updateEffectAttack(m, t);
  if (m.isBoss && m.templateId > 210) return updateBossAttack(m, t);
  updateAttack(m, t);
}

// A boss stays where it is and only gets the status for its sequence. Other monsters fly, and
// clearing the target on arrival keeps the effect from being shown again.
void updateMobShot(Mob& m) {
  if (auto other = m.shotTargetMob.get()) {
    if (m.isBoss) m.status = Mob::ATTACKING;
    else if (flyTo(m, {other->getX(), other->getY()}, !other->isAlive())) m.shotTargetMob = nullptr;
  }
  if (auto c = m.shotTargetChar.get()) {
    if (m.isBoss) m.status = Mob::ATTACKING;
    else if (flyTo(m, {c->getX(), c->getY()}, c->isDead())) m.shotTargetChar = nullptr;
  }
}

void Mob::setAttack(const Ref<Char>& c) {
  targetChar = c;
  // Only damage to the player's own character is counted as pending.
  if (c && c->isOwn) addPendingDamage(damage);
  hitPending = true;
  speedX = 0;
  status = ATTACKING;
  stateTick = CLOSING_IN;
  targetKind = 0;
  seqIndex = attackStartIndex(*this, tick());
}

void Mob::setAttackDummy(const Ref<BuNhin>& d) {
  targetDummy = d;
  speedX = 0;
  targetKind = 1;
  status = ATTACKING;
  stateTick = CLOSING_IN;
}

// An id of 0 or more selects the attack by effect; a negative one leaves the monster with its
// ordinary attack, unless it has a shot target.
void Mob::setShotEffect(int effectId, int sequence, int kind) {
  shotEffectId = effectId;
  shotSequence = sequence;
  shotEffectKind = kind;
}

void Mob::setShotTargetMob(const Ref<Mob>& m) { shotTargetMob = m; }
