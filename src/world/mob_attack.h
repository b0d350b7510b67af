#pragma once
// A monster's attack, step by step: it closes in, hits, goes home. Its damage is done exactly once.
#include "world/Mob.h"

void updateMobAttack(Mob& m, const MobTemplate& t);
void updateMobShot(Mob& m);  // a shot that flies to another monster or a character
void deliverDamage(Mob& m);  // what the attack has not done yet
