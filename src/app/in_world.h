#pragma once
// Main thread, the TAB on screen.
namespace GameCanvas {
bool isInWorld();  // the keys move the character: nothing lies over the game
}
