#pragma once
// How long the clone of the current account's character will stay. The HUD shows the time among the effects, below the
// icon of the skill that called the clone.
#include <optional>

struct CloneTimer {
  int icon, seconds;
};

namespace GameScr {
void setCloneTimer(int seconds);  // 0 or less: there is no clone
std::optional<CloneTimer> getCloneTimer();
}  // namespace GameScr
