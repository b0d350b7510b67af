#pragma once
// Tells whether the character of the current account can act and walk. Automatic attacks and walks to loot set their
// state here while they control the character.
#include "tabs/tab.h"

namespace GameScr {
#define OWN_ACTION_STATE(ROW)                                                                                      \
  ROW(int, getAutoAttackState, setAutoAttackState, attack, 0)     /* 0 off, 1 on, 10 down to 2: its first ticks */ \
  ROW(bool, getAttacksInPlace, setAttacksInPlace, inPlace, false) /* only counts during an automatic attack */     \
  ROW(bool, isHutPickActive, setHutPickActive, lootWalk, false)   /* Char::stepTo() then does nothing */           \
  ROW(bool, getIsAreaHunt, setIsAreaHunt, areaHunt, false) /* the server lets the character hunt around a place */
OWN_ACTION_STATE(TAB_DECLARE)

bool isFireHold();   // true: the automatic attack is on, but the character doesn't walk
void endFireHold();  // during an automatic attack, the character may walk to its target again
bool canAct();       // true: the character is alive, on a loaded map, and not stunned
bool canWalk();      // true: canAct(), and no effect, loot walk or attack in place holds the character
void jump(int speedX);
bool isOwnCharDown();  // true: the character is dead or has no HP left
}  // namespace GameScr
