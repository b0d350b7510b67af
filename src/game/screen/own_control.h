#pragma once
// The keys that move the character and make it act, for the shown account. screen_input.cpp has the order in which they
// are handled.
namespace GameScr {
void jump(int speedX);
void stepToFocus();       // walks to the selected player, monster or NPC
void updateOwnControl();  // call once a tick
void updateOwnKeys();     // the keys for potions and the next skill; they also work while the game waits for a reply
bool canAct();            // alive, on a loaded map, and not stunned
bool canWalk();           // canAct(), and neither an effect nor automatic play keeps the character in its place
}  // namespace GameScr
