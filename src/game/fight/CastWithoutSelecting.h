#pragma once
// The current account's character casts another skill than the selected one, which stays selected.
#include "base/ref.h"

class Char;
class Mob;
class Skill;

void CastWithoutSelecting(const Ref<Skill>& skill);  // on the character itself
void CastWithoutSelecting(const Ref<Skill>& skill, const Ref<Char>& other);
void CastWithoutSelecting(const Ref<Skill>& skill, const Ref<Mob>& mob);
