#pragma once
// Picks up items from the ground for the character of the current account, as its loot settings say. It picks them up
// from where it stands, or makes a loot walk ("HutPick" in names, from "hút"): it moves to the item at once, waits
// a moment until the item is picked up, and moves back. During a loot walk no other code may move it.
namespace GameScr {
bool isHutPickDue();     // an item, which may still be falling, will be picked up next; automatic attacks wait
bool isHutPickActive();  // the character is on a loot walk
void endHutPick();       // ends the loot walk; call when the player moves the character
bool isHutPickStep();    // the current move is part of a loot walk
void stepToAsHutPick(int x, int y);
bool isBagFull();
}  // namespace GameScr
