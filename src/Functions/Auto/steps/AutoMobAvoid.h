#pragma once
// Keeps the running TAB's character out of reach of bosses, elites and chiefs while it plays by itself, and leaves them
// and what lives beside them alone. Preferences: AvoidEliteBoss, AvoidDistanceX and AvoidDistanceY (1 to 2000 pixels to
// each side).
namespace AutoMobAvoid {
bool IsEnabled();
bool IsSafePoint(int x, int y);
}  // namespace AutoMobAvoid
