#pragma once
// Checks whether the character of the current account can attack its target from where it stands. If the target is too
// far away, the character walks there. A target can also be an item, which the character picks up, or an NPC or a
// peaceful player, whose menu opens.
#include "base/ref.h"

class Char;
class Skill;

namespace GameScr {
// True: attack now. False: the character walks, talks or picks up instead, or can't act now.
bool canAttackFocus();
bool hasWeapon(const Char& own);
// These two are true if the skill is learned, and the character has a weapon and enough MP. They ignore the cooldown.
bool checkSkill(const Ref<Skill>& skill);   // tells the player what is missing
bool canUseSkill(const Ref<Skill>& skill);  // tells the player nothing
void approachNpc();                         // walks to the selected NPC, or opens its menu if it is near
void approachPlayer(const Char& c);         // walks to another player, or opens the menu for that player if near
void walkTo(int x);                         // starts walking to x
}  // namespace GameScr
