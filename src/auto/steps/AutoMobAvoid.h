#pragma once
// Keeps the running TAB's character away from elite monsters and bosses, as far as the player wishes.
#include "base/ref.h"

class Mob;

namespace AutoMobAvoid {
bool MustKeepAway();
bool IsSafeTarget(const Ref<Mob>& mob);
bool IsSafePoint(int x, int y);  // to stand there
}  // namespace AutoMobAvoid
