#pragma once
// Menus for a member of the own clan. Their commands carry the member's name, because the list may change before the
// player chooses.
class Value;

namespace clan {
void openMemberMenu(const Value& name);  // its entries depend on the office of the own character
void openPlayerMenu(const Value& name);
void toggleOnlineOnly();  // shows only online players in the lists of members, friends and enemies, or all again
}  // namespace clan
