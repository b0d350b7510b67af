#pragma once
// How the running TAB's character fights by itself after a double tap on the fire button, and the server's orders to
// hunt in an area.
#include "app/tab.h"

namespace GameScr {
#define AUTO_ATTACK_STATE(ROW)                                                                                \
  ROW(int, getAutoAttackState, setAutoAttackState, attack, 0) /* 0 off, 1 on, 10 down to 1: about to begin */ \
  ROW(bool, isFireHold, setFireHold, hold, false)             /* fights without moving */                     \
  ROW(bool, getIsAreaHunt, setIsAreaHunt, areaHunt, false)
AUTO_ATTACK_STATE(TAB_DECLARE)

void scanHuntTargets();  // looks for the next monster of an ordered hunt and goes there
}  // namespace GameScr
