#pragma once
// Fights with all skills of the running TAB's skill bar in turn, and keeps up what strengthens or hides the character
// (Preferences::AutoFiveSkills).
#include "base/ref.h"

class Char;
class Skill;

namespace AutoFiveSkills {
bool CanCast(const Ref<Skill>& skill, const Char& c);
bool SelectNextSkill();  // false: none is ready
void NoteSkillCast(const Ref<Skill>& skill);
}  // namespace AutoFiveSkills
