#pragma once
// Shows the effects of a boss's attack. They depend on its template.
#include "world/Mob.h"

void showBossMelee(const Mob& m);
// True: the caller does the damage now; false: a dart does it later, or there is none.
bool showBossRanged(const Mob& m);
