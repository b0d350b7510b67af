#pragma once
// Which players the automatic play of the running TAB may fight, and what it does for it: the PK mode, a declared hunt,
// the item that takes PK points away. Preferences: PkRulesConfigured puts PkPeopleRule and the others in force; without
// it only the lists of names count.
#include "base/ref.h"

class Char;

namespace AutoPkRules {
constexpr int hlct = 257;  // that item
enum PeopleRule {
  Nobody,
  Declared,     // after declaring a hunt on them
  Everybody,    // in the mode that allows it
  OnlyHostile,  // who attacks anybody, or hunts the own character
  Everybody2,   // as Everybody
  Willing       // who has set out to fight, too
};
bool IsInPkFight();
bool UsesHlct();  // that item is left to it
bool CanAttack(const Ref<Char>& other);
bool IsInReach(int x, int y, const Char& other);  // from there, with the selected skill
bool StaysPut();                                  // no step is made towards a player
bool PrepareAttack(const Ref<Char>& other);       // false: the server is asked for it first
void NoteTarget(const Ref<Char>& other);
bool WantsClone();
}  // namespace AutoPkRules
