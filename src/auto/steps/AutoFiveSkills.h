#pragma once
// Chooses the skill for automatic attacks of the current account: the selected one, or those of the skill bar in turn.
#include "base/ref.h"

class Skill;

namespace AutoFiveSkills {
bool SelectNext();                       // false: none is ready
void NoteCast(const Ref<Skill>& skill);  // call it after each cast; the next skill follows in the turn
}  // namespace AutoFiveSkills
