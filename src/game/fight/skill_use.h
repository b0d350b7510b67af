#pragma once
// Uses skills with the character of the current account, for the player or for automatic play.
#include "base/ref.h"
#include "tabs/tab.h"

class Char;
class Skill;

namespace GameScr {
#define SKILL_USE_STATE(ROW) \
  ROW(bool, isSkillKeyUsed, setSkillKeyUsed, keyUsed, false) /* true while a key skill attacks */
SKILL_USE_STATE(TAB_DECLARE)

void attackWithCurrentSkill(bool isKeySkill);  // isKeySkill: a skill of getKeySkills() was used with its key
// True if the player still presses the attack key right after a fight, or if the key was a Space inside typed text. The
// caller must then ignore the press, which would open the menu of an NPC or player nearby, or that of the dead
// character. Always false if the press attacks an enemy.
bool isRepeatedAttackKey();
void castSupportSkill(const Ref<Skill>& skill);  // for skills that are no attack; the selected skill stays selected
// Uses a slot of the skill bar. While the character can't fight players, an attack skill opens the menu of a selected
// NPC or player instead.
void useSkillSlot(int slot);
void useKeySkill(int slot);
void cycleSkillSlot();

// True if the selected monster stores candy for the character's faction. An attack on it only offers to store some.
bool isCandyTarget();
void stopRiding(Char& c);  // dismounts to use a skill; the character mounts again later by itself
}  // namespace GameScr
