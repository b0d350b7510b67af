#pragma once
// What everybody who is hit by one attack gets to see.
#include "base/MyVector.h"

class Char;
class Mob;

// Starts the hit animation of the running cast on every target, and the lightning that links several.
void showHits(Char& attacker, const MyVector<Mob>& mobs, const MyVector<Char>& chars);
void stepHits(Char& attacker);  // once a tick: who is hit flinches, the animations go on
