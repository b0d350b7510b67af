#pragma once
// Menus for a member of the character's clan. Their commands carry the member's name, because the list may change
// before the player chooses.
class Value;

namespace clan {
void openMemberMenu(const Value& name);  // leader and deputies also get entries to manage the member
void openPlayerMenu(const Value& name);
void toggleOnlineOnly();  // shows only online players in the lists of members, friends and enemies, or all again
}  // namespace clan
