#pragma once
// Decides which players the current account's automatic play may attack. Also sets the PK mode, declares hunts on
// players, and uses the item that reduces PK points.
// PkPeopleRule and the other rules only count if Preferences::PkRulesConfigured is set; otherwise only the lists of
// names do.
#include "base/ref.h"

class Char;

namespace AutoPkRules {
constexpr int hlct = 257;  // the item that reduces PK points
enum PeopleRule {
  Nobody,
  Declared,     // anybody, after declaring a hunt on them
  Everybody,    // after switching to PK_TYPE_3, which allows it
  OnlyHostile,  // players in PK_TYPE_3, or in a declared hunt with the character
  Everybody2,   // like Everybody
  Willing       // like OnlyHostile, and players in PK_TYPE_1
};
bool IsInPkFight();  // true: Auto PK is on, and the character fights players or may be attacked by them
bool UsesHlct();     // true: this feature uses the hlct items, so auto_use.cpp skips them
bool CanAttack(const Ref<Char>& other);
bool IsInReach(int x, int y, const Char& other);  // from (x, y), with the selected skill
bool StaysPut();                                  // true: attack players in reach, but don't go to them
bool PrepareAttack(const Ref<Char>& other);       // false: not allowed, or not yet; asks the server for what is missing
void NoteTarget(const Ref<Char>& other);          // remembers whom the character attacks, for IsInPkFight()
bool WantsClone();                                // true: the clone should be summoned for the fight with players
}  // namespace AutoPkRules
