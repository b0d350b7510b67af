#pragma once
// The keys that move the shown account's character and make it act. screen_input.cpp has the order in which the keys
// are handled.
#include "world/characters/own_action.h"

namespace GameScr {
void stepToFocus();       // moves the character at once to the player, monster or NPC in focus
void updateOwnControl();  // call once a tick
void updateOwnKeys();     // the keys for potions and the next skill; they also work while the game waits for a reply
}  // namespace GameScr
