#pragma once
// The attack of a monster, tick by tick: it approaches its target, hits, and returns home. The damage is done only
// once.
#include "world/Mob.h"

void updateMobAttack(Mob& m, const MobTemplate& t);
void updateMobShot(Mob& m);  // an attack in which the monster itself flies to another monster or a character
void deliverDamage(Mob& m);  // does the damage of the attack, unless it is done already
