#pragma once
// Picks up items from the ground for the character of the current account, as its loot settings say. It picks them up
// from where it stands, or walks to them and back ("HutPick" in names, from "hút"). During such a walk no other code
// may move it.
namespace GameScr {
bool isHutPickDue();     // an item lies there, or is still falling, that is picked up next; automatic attacks wait
bool isHutPickActive();  // the character walks to an item
void endHutPick();       // ends the walk to an item; call when the player moves the character
bool isHutPickStep();    // the current move is part of the walk to an item or back
void stepToAsHutPick(int x, int y);
bool isBagFull();
}  // namespace GameScr
