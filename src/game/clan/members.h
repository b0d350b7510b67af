#pragma once
// What can be done with a member of the own clan. Every command carries the member's name: the list may have changed
// before the player chooses.
class Value;

namespace clan {
void openMemberMenu(const Value& name);  // by the own office
void openPlayerMenu(const Value& name);
void toggleOnlineOnly();  // in the lists of members, friends and enemies
}  // namespace clan
