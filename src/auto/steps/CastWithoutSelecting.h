#pragma once
// The current account's character casts another skill than the selected one, which stays selected.
#include "base/ref.h"

class Char;
class Mob;
class Skill;
class SkillTemplate;

bool IsOfUse(const SkillTemplate& skill);            // on itself, now: nobody hides unhurt, or calls a second clone
void CastWithoutSelecting(const Ref<Skill>& skill);  // on itself
void CastWithoutSelecting(const Ref<Skill>& skill, const Ref<Char>& other);
void CastWithoutSelecting(const Ref<Skill>& skill, const Ref<Mob>& mob);
