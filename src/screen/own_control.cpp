/*
 * Turns the keys into actions of the own character. Once a tick updateOwnControl either adds a
 * direction key to the sequence for the server or lets handleMoveKeys act. That tries an attack
 * first and otherwise picks a control function by the character's state. These functions set the
 * direction, speed and state, mostly without changing the position themselves. Potions and the
 * change of skill have a separate entry, updateOwnKeys.
 */
#include "screen/own_control.h"

#include <algorithm>

#include "game/fight/digit_keys.h"
#include "game/fight/potions.h"
#include "game/fight/skill_slots.h"
#include "game/fight/skill_use.h"
#include "panel/Panel.h"
#include "platform/Sound.h"
#include "screen/key_sequence.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/direction_keys.h"
#include "world/characters/Npc.h"
#include "world/characters/char_steps.h"
#include "world/effects/SkillPaint.h"
#include "world/monsters/Mob.h"

namespace {
constexpr int sideJump = 4, waterSpeed = 5;

void drinkByKey(char digit, void (*potion)()) {
  if (!DigitKeys::take(digit)) return;
  Sound::click();
  potion();
}

// ---- Moving
struct MoveKeys {
  bool up, upLeft, upRight, left, right;
};
// The values are assigned by position, so their order must stay that of the fields in MoveKeys.
MoveKeys heldMoveKeys() {
  return {keys::isUpHeld(), keys::isHeld(Key::Q), keys::isHeld(Key::E), keys::isLeftHeld(), keys::isRightHeld()};
}

bool attackByKey() {
  // Both keys are taken before either is tested. With a single || the second call would be
  // skipped, and its key would stay pressed.
  const bool isFire = keys::take(Key::FIRE), isSpace = keys::take(Key::SPACE);
  if ((isFire || isSpace) && !GameScr::isRepeatedAttackKey()) GameScr::attackWithCurrentSkill(false);
  return isFire || isSpace;
}

// Turns the character to that side. Returns false if it faces that side already, so that it can walk.
bool turnTo(Char& own, int dir) {
  if (own.dir == dir) return false;
  own.dir = dir;
  return true;
}

// Left wins if both sides are held. A turn takes one call of its own: if the character faces right
// and left is held, the first call only sets dir to -1, and the next sets vx to -speed.
void steer(Char& own, const MoveKeys& held, int speed) {
  const int dir = held.left || held.upLeft ? -1 : held.right || held.upRight ? 1 : 0;
  if (dir != 0 && !turnTo(own, dir)) own.vx = dir * speed;
}

// Call this only while a jump key is held, because without one the direction would come out as 1.
// Straight up wins over the sides and passes on straightSpeed; a jump to the left passes -1 * 4 =
// -4.
void jumpByKeys(Char& own, const MoveKeys& held, int straightSpeed) {
  const int dir = held.up ? 0 : held.upLeft ? -1 : 1;
  if (dir != 0) own.dir = dir;
  if (GameScr::canWalk()) GameScr::jump(dir == 0 ? straightSpeed : dir * sideJump);
}

bool isJumpKeyHeld(const MoveKeys& held) { return held.up || held.upLeft || held.upRight; }

void controlStanding(Char& own, const MoveKeys& held) {
  if (isJumpKeyHeld(held)) return jumpByKeys(own, held, 0);
  const int dir = held.left ? -1 : 1;
  // turnTo comes before canWalk, so the character can still turn when it isn't able to walk. The
  // run starts only if it already faces that side.
  if ((!held.left && !held.right) || turnTo(own, dir) || !GameScr::canWalk()) return;
  own.state = Char::STATE_RUN;
  own.vx = dir * own.getSpeed();
}

void controlRunning(Char& own, const MoveKeys& held) {
  if (isJumpKeyHeld(held)) jumpByKeys(own, held, own.vx);
  else steer(own, held, own.getSpeed());
}

// Allows one more jump in the air. stateArgA is 0 until then and 1 afterwards. Negative vy means
// upwards: at -5 the character still rises too fast, from -3 on the jump is accepted and sets vy
// to -7.
void controlJumping(Char& own, const MoveKeys& held) {
  steer(own, held, own.getSpeed());
  const bool hasJumpedTwice = own.stateArgA != 0;
  if (!isJumpKeyHeld(held) || !own.canAirJump || hasJumpedTwice || own.vy < -3) return;
  own.stateArgA = 1;
  own.vy = -7;
}

// The sides steer only in the state STATE_WATER_RUN; a sinking character reacts to the jump keys
// alone.
void controlInWater(Char& own, const MoveKeys& held) {
  if (isJumpKeyHeld(held)) GameScr::jump(own.vx);
  else if (own.state == Char::STATE_WATER_RUN) steer(own, held, waterSpeed);
}

void handleMoveKeys(Char& own) {
  // An attack key uses up the tick, even if it was only a repeat and no attack followed.
  if (attackByKey()) return;
  const auto held = heldMoveKeys();
  // Steering by hand ends the walk to a target, which would otherwise compete with the keys.
  if (held.up || held.upLeft || held.upRight || held.left || held.right) own.currentMove = nullptr;
  const int before = own.state;
  switch (before) {
    case Char::STATE_STAND: controlStanding(own, held); break;
    case Char::STATE_RUN: controlRunning(own, held); break;
    case Char::STATE_JUMP: controlJumping(own, held); break;
    case Char::STATE_FALL: steer(own, held, own.getSpeed()); break;
    case Char::STATE_WATER_RUN:
    case Char::STATE_SINK: controlInWater(own, held); break;
    default: break;
  }
  // The character was updated before the input in this tick. Move it here, so that it starts without delay.
  if (before == Char::STATE_STAND && own.state != before) updateMotion(own);
}

// While the server asks for a sequence of keys, the direction keys add to it and don't move the character.
void updateDirectionCodeKeys() {
  // At most one key is added per tick: left is 0, up is 1, right is 2. The held keys are cleared
  // afterwards, so that the same press isn't added again in the next tick.
  auto& held = GameCanvas::heldKeys();
  if (held[Key::A] || held[Key::LEFT]) GameScr::pushKeySequence(0);
  else if (held[Key::W] || held[Key::UP]) GameScr::pushKeySequence(1);
  else if (held[Key::D] || held[Key::RIGHT]) GameScr::pushKeySequence(2);
  else return;
  GameCanvas::clearKeyHold();
}
}  // namespace

void GameScr::stepToFocus() {
  const auto own = Char::ownChar();
  if (!canWalk()) return;
  const auto go = [&](const auto& target) {
    if (Char::stepTo(target->getX(), target->getY())) own->state = Char::STATE_FALL;  // the target may be in the air
  };
  // Only the first focus that is set counts: player, then monster, then NPC. Without a focus
  // nothing happens.
  if (auto player = own->charFocus.get()) go(player);
  else if (auto mob = own->mobFocus.get()) go(mob);
  else if (auto npc = own->npcFocus.get()) go(npc);
}

void GameScr::updateOwnKeys() {
  if (isAnyPanelOpen() || !canAct()) return;
  const auto potions = DigitKeys::current().potions;
  drinkByKey(potions[0], useHpPotion);
  drinkByKey(potions[1], useMpPotion);
  if (keys::take(Key::NEXT_SKILL)) cycleSkillSlot();
}

// While skillPaint is set, the move and attack keys are ignored. The pressed keys are cleared in
// every case, so that an unused press doesn't act in a later tick.
void GameScr::updateOwnControl() {
  const auto own = Char::ownChar();
  if (own->isHudHidden) updateDirectionCodeKeys();
  else if (!own->skillPaint) handleMoveKeys(*own);
  GameCanvas::clearKeyPressed();
}
