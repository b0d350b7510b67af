/*
 * Combines the automatic attack, the loot walk and the character's own condition into answers
 * about what it may do now. canWalk() builds on canAct(), so whatever stops actions also stops
 * walking.
 */
#include "world/characters/own_action.h"

#include "world/characters/Char.h"
#include "world/kinds.h"

namespace {
// The same row list yields the fields here and the accessors below, so they can't drift apart.
struct State {
  OWN_ACTION_STATE(TAB_FIELD)
};
}  // namespace

namespace GameScr {
OWN_ACTION_STATE(TAB_DEFINE)
bool isFireHold() { return getAutoAttackState() > 0 && getAttacksInPlace(); }
void endFireHold() { setAttacksInPlace(false); }

bool isOwnCharDown() {
  const auto own = Char::peekOwnChar();
  // Without an own character the answer is false.
  return own && (own->hp <= 0 || own->isDead());
}

bool canAct() {
  const auto own = Char::ownChar();
  return !own->isDead() && !Char::isMapLoading() && !own->hasEffect(EffectType::stunned);
}

bool canWalk() {
  const auto own = Char::ownChar();
  const bool isHeld = own->hasEffect(EffectType::asleep) || own->hasEffect(EffectType::trapped) || own->isRooted;
  return canAct() && !isHeld && !isFireHold() && !isHutPickActive();
}

void jump(int speedX) {
  const auto own = Char::ownChar();
  own->vy = own->canAirJump ? -10 : -8;
  own->vx = speedX;
  own->state = Char::STATE_JUMP;
  own->stateTick = own->stateArgA = 0;  // no second jump in the air yet
}
}  // namespace GameScr
