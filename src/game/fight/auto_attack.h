#pragma once
// How the running TAB's character fights by itself after two quick presses of the fire key, and the server's orders to
// hunt in an area.
#include "tabs/tab.h"

namespace GameScr {
#define AUTO_ATTACK_STATE(ROW)                                                                                \
  ROW(int, getAutoAttackState, setAutoAttackState, attack, 0) /* 0 off, 1 on, 10 down to 1: about to begin */ \
  ROW(bool, getIsTuDanh, setIsTuDanh, autoFight, false)       /* strikes what is in focus, tick by tick */    \
  ROW(bool, getIsAreaHunt, setIsAreaHunt, areaHunt, false)
AUTO_ATTACK_STATE(TAB_DECLARE)

bool isFireHold();       // fights without moving
void endFireHold();      // fights on, and moves again
void updateFireKey();    // one tick of the shown TAB
void goOnFighting();     // one tick in which nobody hears its keys
void autoFightStep();    // one tick while getIsTuDanh
void sendAutoPkMode();   // once after the player has switched it on
void scanHuntTargets();  // looks for the next monster of an ordered hunt and goes there
}  // namespace GameScr
