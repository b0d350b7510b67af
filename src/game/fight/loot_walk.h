#pragma once
// The running TAB's character picks up what its player wants from the ground: from where it stands, or it goes there
// and back. While it is away, only this moves it.
namespace GameScr {
bool isHutPickDue();  // something has fallen that it will pick up in a moment: whoever fights on waits for that
bool isHutPickActive();
void endHutPick();     // its player wants something else of it
bool isHutPickStep();  // the step now taken is its own
void stepToAsHutPick(int x, int y);
bool isBagFull();
}  // namespace GameScr
