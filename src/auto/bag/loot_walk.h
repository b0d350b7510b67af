#pragma once
// Picks up items from the ground for the character of the current account, as the loot settings say. The character
// picks them up from where it stands, or makes a loot walk ("HutPick" in names, from "hút"): it moves to the item at
// once, waits a moment until the item is picked up, and moves back. During a loot walk no other code may move the
// character; isHutPickActive() (own_action.h) is then true.
namespace GameScr {
bool isHutPickDue();  // an item, perhaps still falling, will be picked up next; the hunt waits for it
void endHutPick();    // ends the loot walk; call when automatic play pauses for the player
void stepToAsHutPick(int x, int y);
bool isBagFull();
}  // namespace GameScr
