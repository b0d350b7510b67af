#pragma once
// Two kinds of automatic attacks, for the current account:
// - automatic attack: after two quick presses of the fire key, the character walks to its target and goes on attacking
// - chat command "ak" (TuDanh, autoFight): the character attacks whenever the skill is ready, without walking
#include "tabs/tab.h"

namespace GameScr {
#define AUTO_ATTACK_STATE(ROW) ROW(bool, getIsTuDanh, setIsTuDanh, autoFight, false) /* chat command "ak" */
AUTO_ATTACK_STATE(TAB_DECLARE)

void updateFireKey();       // handles the fire key of the shown account, and attacks
void continueAutoAttack();  // call each tick for every account; attacks unless updateFireKey() has run
void autoFightStep();       // attacks the target once if it is in reach; for "ak" and for automatic play
void sendAutoPkMode();      // call each tick; sends the PK mode when it is switched on, and after a reconnect
}  // namespace GameScr
