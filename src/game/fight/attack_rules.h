#pragma once
// Whether the running TAB's character can act on what it has in focus from where it stands. If not, it is turned there
// and walks, or whoever it is gets asked for a menu.
#include <string>

#include "base/ref.h"

class Char;
class Skill;

namespace GameScr {
bool canAttackFocus();                      // true: attack now
bool hasWeapon(const Char& own);            // in hand
bool checkSkill(const Ref<Skill>& skill);   // says what is missing
bool canUseSkill(const Ref<Skill>& skill);  // the same in silence
void approachNpc();                         // talks to it when it is near
void approachPlayer(const Char& c);         // and to another player
void walkTo(int x);                         // on the own height
void openPlayerActionMenu();                // what to do with the player in focus
bool isNotFriend(const std::string& name);
Ref<Skill> getOnscreenSkill(int slot);  // null outside the bar
}  // namespace GameScr
