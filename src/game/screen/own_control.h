#pragma once
// The keys that move the running TAB's character and make it act: last in the order of who gets them.
namespace GameScr {
void updateOwnControl();  // one tick
void updateOwnKeys();     // potions and the next skill: whatever it does or waits for
bool canAct();            // alive, on a loaded map, and not stunned
bool canWalk();           // and neither the server nor its player holds it where it is
}  // namespace GameScr
