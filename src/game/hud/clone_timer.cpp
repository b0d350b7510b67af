/*
 * Stores the end of the clone's stay as an absolute time in milliseconds and works out the
 * remaining seconds whenever they are asked for, so nothing has to count down.
 */
#include "game/hud/clone_timer.h"

#include <algorithm>
#include <limits>

#include "game/panel/panel_state.h"
#include "platform/mSystem.h"
#include "world/Char.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"
#include "world/clone.h"

namespace {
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
  // Widened before multiplying, because an int would overflow from 2,147,484 seconds on.
  setCloneTimerEnd(seconds > 0 ? mSystem::currentTimeMillis() + std::int64_t(seconds) * 1000 : 0);
}

std::optional<CloneTimer> getCloneTimer() {
  const auto left = getCloneTimerEnd() - mSystem::currentTimeMillis();
  // Without a clone skill the character has no icon to show, so no timer is returned even if time
  // is left.
  const auto skill = left > 0 ? cloneSkill() : nullptr;
  if (!skill) return {};
  // Rounds up, so 1 ms still shows as 1 second and 1001 ms as 2.
  return CloneTimer{skill->iconId, int(std::min<std::int64_t>((left + 999) / 1000, std::numeric_limits<int>::max()))};
}
}  // namespace GameScr
