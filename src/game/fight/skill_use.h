#pragma once
// What the running TAB's character does when the player, or its upkeep, uses a skill or a potion.
#include "base/ref.h"
#include "tabs/tab.h"

class Char;
class Skill;

namespace GameScr {
#define SKILL_USE_STATE(ROW) \
  ROW(bool, isSkillKeyUsed, setSkillKeyUsed, keyUsed, false) /* no player menu comes up for it */
SKILL_USE_STATE(TAB_DECLARE)

void attackWithCurrentSkill(bool isAuto);  // isAuto: not the player's own wish
bool goesOnStriking();  // the fight is over: that press is to talk to nobody, and to choose nothing after a death
void castOnce(const Ref<Skill>& skill);  // what is no blow: the one in hand stays there
void useSkillSlot(int slot);             // of the skill bar; in peace it talks to people instead
void useKeySkill(int slot);
void cycleSkillSlot();
void useHpPotion();
void useMpPotion();

bool isCandyTarget();  // it is given candy instead
void jump(int speedX);
void stopRiding(Char& c);  // who fights gets down first, and up again a while later
void stepToFocus();
void updateDirectionCodeKeys();
}  // namespace GameScr
