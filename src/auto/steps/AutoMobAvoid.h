#pragma once
// Keeps the current account's character away from bosses and other special monsters, if the player wants that.
#include "base/ref.h"

class Mob;

namespace AutoMobAvoid {
// Moves the character away if such a monster is near. True: it is getting away, so it must do nothing else in this
// tick.
bool KeepAway();
bool MustKeepAway();  // true: the character mustn't attack now, because it has to get away first
bool IsSafeTarget(const Ref<Mob>& mob);
bool IsSafePoint(int x, int y);  // false: a monster is near that the character must keep away from
}  // namespace AutoMobAvoid
