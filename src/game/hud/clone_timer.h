#pragma once
// How long the running TAB's clone stays: shown on the icon of the skill that called it.
#include <optional>

struct CloneTimer {
  int icon, seconds;
};

namespace GameScr {
void setCloneTimer(int seconds);  // 0 or less: none
std::optional<CloneTimer> getCloneTimer();
}  // namespace GameScr
