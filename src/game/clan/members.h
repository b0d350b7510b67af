#pragma once
// What can be done with a member of the own clan. Every command carries the member's name: the list may have changed
// before the player chooses.
namespace clan {
constexpr int memberMenu = 14005, playerMenu = 14006;

void toggleOnlineOnly();  // in the lists of members, friends and enemies
}  // namespace clan
