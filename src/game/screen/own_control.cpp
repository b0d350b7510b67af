/*
 * Turns the player's keys into attacks, potions and movement of the own character. In each tick an
 * attack key comes first; otherwise one reading of the direction keys goes to the function for the
 * character's state, which sets facing, speed or a new state. The position itself follows from the
 * motion update. canAct() and canWalk() hold the conditions that these steps and other code ask
 * for.
 */
#include "game/screen/own_control.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "app/Key.h"
#include "game/fight/auto_attack.h"
#include "game/fight/digit_keys.h"
#include "game/fight/loot_walk.h"
#include "game/fight/skill_slots.h"
#include "game/fight/skill_use.h"
#include "game/panel/panel_state.h"
#include "platform/Sound.h"
#include "ui/direction_keys.h"
#include "world/SkillPaint.h"
#include "world/char_steps.h"
#include "world/kinds.h"

namespace {
constexpr int sideJump = 4, waterSpeed = 5;

void drink(char digit, void (*potion)()) {
  if (!DigitKeys::take(digit)) return;
  Sound::click();
  potion();
}

// ---- Moving
struct Wish {
  bool up, upLeft, upRight, left, right;
};
Wish wish() {
  return {keys::isUpHeld(), keys::isHeld(Key::Q), keys::isHeld(Key::E), keys::isLeftHeld(), keys::isRightHeld()};
}

bool attack() {
  // Both keys are taken before the test. Inside one || expression, Space would stay untaken
  // whenever Fire was pressed.
  const bool isFire = keys::take(Key::FIRE), isSpace = keys::take(Key::SPACE);
  // A repeated key starts no new attack, but the function still returns true, so the character
  // doesn't walk in that tick.
  if ((isFire || isSpace) && !GameScr::isRepeatedAttackKey()) GameScr::attackWithCurrentSkill(false);
  return isFire || isSpace;
}

// Turns the character to that side. False if it faces there already, so that it can walk.
bool turn(Char& own, int dir) {
  if (own.dir == dir) return false;
  own.dir = dir;
  return true;
}

void steer(Char& own, const Wish& w, int speed) {
  const int dir = w.left || w.upLeft ? -1 : w.right || w.upRight ? 1 : 0;
  // A change of side only turns the character in this tick; the speed follows in the next one if
  // the key is still held. Left wins over right, and without a direction the speed stays as it is.
  if (dir != 0 && !turn(own, dir)) own.vx = dir * speed;
}

void jumpAside(Char& own, const Wish& w, int straightSpeed) {
  // Up alone wins over the diagonals and keeps the given speed: 0 from standing, the current speed
  // from running. A diagonal jump goes sideways at 4.
  const int dir = w.up ? 0 : w.upLeft ? -1 : 1;
  if (dir != 0) own.dir = dir;
  if (GameScr::canWalk()) GameScr::jump(dir == 0 ? straightSpeed : dir * sideJump);
}

bool wantsUp(const Wish& w) { return w.up || w.upLeft || w.upRight; }

void standing(Char& own, const Wish& w) {
  if (wantsUp(w)) return jumpAside(own, w, 0);
  const int dir = w.left ? -1 : 1;
  // The turn comes before canWalk(), so a character that is held in place can still face the other
  // way.
  if ((!w.left && !w.right) || turn(own, dir) || !GameScr::canWalk()) return;
  own.state = Char::STATE_RUN;
  own.vx = dir * own.getSpeed();
}

void running(Char& own, const Wish& w) {
  if (wantsUp(w)) jumpAside(own, w, own.vx);
  else steer(own, w, own.getSpeed());
}

void jumping(Char& own, const Wish& w) {
  steer(own, w, own.getSpeed());
  const bool hasJumpedTwice = own.stateArgA != 0;
  // One more jump is allowed before landing, marked by stateArgA. Negative speed is upwards: at -5
  // the character still rises too fast, while from -3 on the jump sets it to -7.
  if (!wantsUp(w) || !own.canAirJump || hasJumpedTwice || own.vy < -3) return;
  own.stateArgA = 1;
  own.vy = -7;
}

void inWater(Char& own, const Wish& w) {
  if (wantsUp(w)) GameScr::jump(own.vx);
  else if (own.state == Char::STATE_WATER_RUN) steer(own, w, waterSpeed);
}

void move(Char& own) {
  if (attack()) return;
  const auto w = wish();
  // A direction key ends the move under way, so that it doesn't pull against the player.
  if (w.up || w.upLeft || w.upRight || w.left || w.right) own.currentMove = nullptr;
  // Kept because the functions below may change the state, and the test after the switch needs the
  // old one.
  const int before = own.state;
  switch (before) {
    case Char::STATE_STAND: standing(own, w); break;
    case Char::STATE_RUN: running(own, w); break;
    case Char::STATE_JUMP: jumping(own, w); break;
    case Char::STATE_FALL: steer(own, w, own.getSpeed()); break;
    case Char::STATE_WATER_RUN:
    case Char::STATE_SINK: inWater(own, w); break;
    default: break;
  }
  // The character was updated before the input in this tick. Move it here, so that it starts without delay.
  if (before == Char::STATE_STAND && own.state != before) updateMotion(own);
}
}  // namespace

bool GameScr::canAct() {
  const auto own = Char::ownChar();
  return !own->isDead() && !Char::isMapLoading() && !own->hasEffect(EffectType::stunned);
}

bool GameScr::canWalk() {
  const auto own = Char::ownChar();
  const bool isHeld = own->hasEffect(EffectType::asleep) || own->hasEffect(EffectType::trapped) || own->isRooted;
  return canAct() && !isHeld && !isFireHold() && !isHutPickActive();
}

void GameScr::updateOwnKeys() {
  if (isAnyPanelOpen() || !canAct()) return;
  const auto potions = DigitKeys::current().potions;
  drink(potions[0], useHpPotion);
  drink(potions[1], useMpPotion);
  if (keys::take(Key::NEXT_SKILL)) cycleSkillSlot();
}

void GameScr::updateOwnControl() {
  const auto own = Char::ownChar();
  if (own->isHudHidden) updateDirectionCodeKeys();
  else if (!own->skillPaint) move(*own);
  // Comes last: a press that nothing has taken is dropped here and doesn't act in a later tick.
  // Whatever reads pressed keys must therefore run before this.
  GameCanvas::clearKeyPressed();
}
