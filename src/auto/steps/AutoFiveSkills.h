#pragma once
// Several attack skills in turn, for the running TAB's character.
#include "base/ref.h"

class Skill;

namespace AutoFiveSkills {
bool SelectNext();  // false: none is ready
void NoteCast(const Ref<Skill>& skill);
}  // namespace AutoFiveSkills
