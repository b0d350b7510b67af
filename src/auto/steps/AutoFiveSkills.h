#pragma once
// Chooses the skill for automatic attacks of the current account: the selected one, or those of the skill bar in turn.
#include "base/ref.h"

class Skill;

namespace AutoFiveSkills {
bool SelectNext();                       // selects the skill for the next attack; false: attack later
void NoteCast(const Ref<Skill>& skill);  // call it when that skill was cast, so that the next one has its turn
}  // namespace AutoFiveSkills
