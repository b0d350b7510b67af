#pragma once
// The time until the clone of the current account's character leaves. The HUD shows it among the effects, below the
// icon of the skill that called the clone.
#include <optional>

struct CloneTimer {
  int icon, seconds;
};

namespace GameScr {
void setCloneTimer(int seconds);  // 0 or less: there is no clone
std::optional<CloneTimer> getCloneTimer();
}  // namespace GameScr
