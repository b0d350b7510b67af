#pragma once
// The attack of a monster, tick by tick: it approaches its target, hits, and returns home. The damage is done only
// once.
#include "world/monsters/Mob.h"

void updateMobAttack(Mob& m, const MobTemplate& t);
// An attack on shotTargetMob or shotTargetChar. The monster itself flies to its target, unless it is a boss.
void updateMobShot(Mob& m);
void deliverDamage(Mob& m);  // does the damage of the attack, unless it is done already
