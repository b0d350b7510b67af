#pragma once
// Main thread, the TAB on screen.
namespace GameCanvas {
bool isInWorld();     // the keys move the character: nothing lies over the game
void endWorldKeys();  // what is pressed and held was for a place or a person that is no longer there
}  // namespace GameCanvas
