#pragma once
// Picks up items from the ground for the character of the current account, as its loot settings say. It picks them up
// from where it stands, or walks to them and back ("HutPick" in names, from "hút"). During such a walk no other code
// may move it.
namespace GameScr {
bool isHutPickDue();  // an item has fallen that it will pick up in a moment; automatic attacks wait for that
bool isHutPickActive();
void endHutPick();     // ends such a walk; call when the player moves the character
bool isHutPickStep();  // the current move is part of such a walk
void stepToAsHutPick(int x, int y);
bool isBagFull();
}  // namespace GameScr
