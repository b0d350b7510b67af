#pragma once
// How long the character's clone will stay. The HUD shows the time among the effects, below the icon of the skill that
// called the clone. Of the current account.
#include <optional>

struct CloneTimer {
  int icon, seconds;
};

namespace GameScr {
void setCloneTimer(int seconds);  // 0 or less: none
std::optional<CloneTimer> getCloneTimer();
}  // namespace GameScr
