#pragma once
// What the running TAB's character does when the player, or its upkeep, uses a skill or a potion.
#include "base/ref.h"

class Skill;

namespace GameScr {
// force: without a fight rule that would refuse it. dropFocus: forget the NPC and the item in focus.
void useSkill(const Ref<Skill>& skill, bool force, bool sendSelection, bool dropFocus);
void useSkillOnCharThrottled(int charId);  // every 500 ms at most
void useHpPotion();
void useMpPotion();
}  // namespace GameScr
