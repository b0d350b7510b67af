#pragma once
// Shows the effects of a boss's attack. They depend on its template.
#include "world/monsters/Mob.h"

void showBossMelee(const Mob& m);
// True: the caller has to do the damage now. False: a dart does it later, or the attack does none.
bool showBossRanged(const Mob& m);
