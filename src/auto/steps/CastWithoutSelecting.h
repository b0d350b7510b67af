#pragma once
// The current account's character casts another skill than the selected one, which stays selected.
#include "base/ref.h"

class Char;
class Mob;
class Skill;
class SkillTemplate;

// True if it makes sense to cast the skill on the character now. Hiding makes no sense while the character has enough
// HP, and neither does summoning a clone that is already on the map or that the player controls.
bool IsOfUse(const SkillTemplate& skill);
void CastWithoutSelecting(const Ref<Skill>& skill);  // on the character itself
void CastWithoutSelecting(const Ref<Skill>& skill, const Ref<Char>& other);
void CastWithoutSelecting(const Ref<Skill>& skill, const Ref<Mob>& mob);
