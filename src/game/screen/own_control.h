#pragma once
// The keys that move the shown account's character and make it act, and whether the current account's character can act
// and walk. screen_input.cpp has the order in which the keys are handled.
namespace GameScr {
void jump(int speedX);
void stepToFocus();       // moves the character at once to the player, monster or NPC in focus
void updateOwnControl();  // call once a tick
void updateOwnKeys();     // the keys for potions and the next skill; they also work while the game waits for a reply
bool canAct();            // true: the character is alive, on a loaded map, and not stunned
bool canWalk();           // true: canAct(), and no effect, loot walk or attack in place holds the character
}  // namespace GameScr
