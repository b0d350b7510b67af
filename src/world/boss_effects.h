#pragma once
// What a boss's hit looks like, by its template.
#include "world/Mob.h"

void showBossMelee(const Mob& m);
bool showBossRanged(const Mob& m);  // false: the damage travels with a dart, or there is none
