#pragma once
// Automatic attacks of the current account: after two quick presses of the fire key the character goes on attacking.
// Also the area hunt, which the server starts and ends.
#include "tabs/tab.h"

namespace GameScr {
#define AUTO_ATTACK_STATE(ROW)                                                                                \
  ROW(int, getAutoAttackState, setAutoAttackState, attack, 0) /* 0 off, 1 on, 10 down to 2: about to begin */ \
  ROW(bool, getIsTuDanh, setIsTuDanh, autoFight, false)       /* attacks the focus when the skill is ready */ \
  ROW(bool, getIsAreaHunt, setIsAreaHunt, areaHunt, false)
AUTO_ATTACK_STATE(TAB_DECLARE)

bool isFireHold();          // attacks without moving
void endFireHold();         // goes on attacking, but may move again
void updateFireKey();       // each tick in which the world gets the keys: handles the fire key and attacks
void continueAutoAttack();  // each tick: attacks if updateFireKey() wasn't called
void autoFightStep();       // each tick while getIsTuDanh()
void sendAutoPkMode();      // sends the automatic PK mode once after it was switched on
void scanHuntTargets();     // area hunt: jumps to the next monster
}  // namespace GameScr
