/*
 * Keeps the moment when the clone's time ends instead of a running counter, so nothing has to be
 * updated between frames: each paint subtracts the current time and looks up the icon among the
 * own character's skills.
 */
#include "game/clone_timer.h"

#include <algorithm>
#include <limits>

#include "game/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/SmallImage.h"
#include "platform/StaticObj.h"
#include "platform/mFont.h"
#include "platform/mSystem.h"
#include "world/Char.h"
#include "world/Skill.h"
#include "world/SkillTemplate.h"

namespace {
constexpr int firstCloneSkill = 67, lastCloneSkill = 72;

// The first skill in the id range wins; null without an own character or such a skill.
Ref<SkillTemplate> cloneSkill() {
  auto own = Char::peekOwnChar();
  if (!own) return nullptr;
  for (auto& skill : own->skills)
    if (skill && skill->template_->id >= firstCloneSkill && skill->template_->id <= lastCloneSkill)
      return skill->template_;
  return nullptr;
}
}  // namespace

namespace GameScr {
void setCloneTimer(int seconds) {
  // Widened before multiplying: as an int, the product would overflow above 2147483 seconds.
  setCloneTimerEnd(seconds > 0 ? mSystem::currentTimeMillis() + std::int64_t(seconds) * 1000 : 0);
}

bool paintCloneTimer(mGraphics& g, int x, int y) {
  const auto left = getCloneTimerEnd() - mSystem::currentTimeMillis();
  const auto skill = left > 0 ? cloneSkill() : nullptr;
  if (!skill) return false;
  SmallImage::drawSmallImage(g, skill->iconId, x, y, 0, StaticObj::BOTTOM_CENTER);
  // Rounds up, so 1 ms left still shows as 1 second, and 0 is not shown.
  const int seconds = int(std::min<std::int64_t>((left + 999) / 1000, std::numeric_limits<int>::max()));
  mFont::style7->drawStringShadow(g, KavroUtil::formatDuration(seconds), x, y + 2, mFont::CENTER, mFont::style8);
  return true;
}
}  // namespace GameScr
