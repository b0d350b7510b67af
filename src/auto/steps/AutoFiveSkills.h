#pragma once
// Which skill the running TAB's character fights with: the selected one, or all of the skill bar in turn.
#include "base/ref.h"

class Skill;

namespace AutoFiveSkills {
bool SelectNext();  // false: none is ready
void NoteCast(const Ref<Skill>& skill);
}  // namespace AutoFiveSkills
