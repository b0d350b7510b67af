#pragma once
// Keeps the current account's character away from bosses and other special monsters, if the player wants that.
#include "base/ref.h"

class Mob;

namespace AutoMobAvoid {
bool KeepAway();  // call each tick; true: the character is getting away, so it must do nothing else
bool MustKeepAway();
bool IsSafeTarget(const Ref<Mob>& mob);
bool IsSafePoint(int x, int y);  // false: a monster is near that the character must keep away from
}  // namespace AutoMobAvoid
