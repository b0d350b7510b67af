/*
 * Stores for each tab the moment at which the clone leaves and works out the seconds left whenever
 * the HUD asks, so nothing has to count down.
 */
#include "screen/hud/clone_timer.h"

#include <algorithm>
#include <cstdint>
#include <limits>

#include "platform/mSystem.h"
#include "tabs/tab.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/characters/Char.h"
#include "world/characters/clone.h"

namespace {
struct State {
  std::int64_t end = 0;  // ms
};

Ref<SkillTemplate> cloneSkill() {
  auto own = Char::peekOwnChar();
  if (!own) return nullptr;
  for (auto& skill : own->skills)
    if (skill && isCloneSkill(skill->template_->id)) return skill->template_;
  return nullptr;
}
}  // namespace

namespace GameScr {
void setCloneTimer(int seconds) {
  tab<State>().end = seconds > 0 ? mSystem::currentTimeMillis() + std::int64_t(seconds) * 1000 : 0;
}

std::optional<CloneTimer> getCloneTimer() {
  const auto left = tab<State>().end - mSystem::currentTimeMillis();
  const auto skill = left > 0 ? cloneSkill() : nullptr;
  if (!skill) return {};
  // Rounds up, so that the last second shows as 1 and not as 0: with 1001 ms left, 2000 / 1000
  // gives 2.
  return CloneTimer{skill->iconId, int(std::min<std::int64_t>((left + 999) / 1000, std::numeric_limits<int>::max()))};
}
}  // namespace GameScr
