#pragma once
// Checks whether the character of the current account can attack its focus from where it stands. If the focus is too
// far away, the character walks there. If the focus isn't an enemy, the character talks to it or picks it up.
#include "base/ref.h"

class Char;
class Skill;

namespace GameScr {
// True: attack now. False: the character walks, talks or picks up instead, or can't do anything.
bool canAttackFocus();
bool hasWeapon(const Char& own);
// True if the skill is learned, and the character has a weapon and enough MP. Neither looks at the cooldown.
bool checkSkill(const Ref<Skill>& skill);   // tells the player what is missing
bool canUseSkill(const Ref<Skill>& skill);  // tells the player nothing
void approachNpc();                         // walks to the selected NPC, or opens its menu if it is near
void approachPlayer(const Char& c);         // walks to another player, or opens the menu for that player if near
void walkTo(int x);                         // starts walking to x
}  // namespace GameScr
