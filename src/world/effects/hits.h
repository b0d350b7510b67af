#pragma once
// Shows the hits of an attack on all its targets.
#include "base/MyVector.h"

class Char;
class Mob;

// Starts the hit animation of the running cast on every target. If there are several, lightning links up to seven.
void showHits(Char& attacker, const MyVector<Mob>& mobs, const MyVector<Char>& chars);
void stepHits(Char& attacker);  // call each tick: the targets flinch, and their animations advance
