#pragma once
// The keys that move the running TAB's character and make it act: last in the order of who gets them.
namespace GameScr {
void updateOwnControl();  // one tick
void updateOwnKeys();     // potions, also while an answer is awaited, and the next skill
bool canAct();            // alive, on a loaded map, and not stunned
bool canWalk();           // and neither the server nor its player holds it where it is
}  // namespace GameScr
