#pragma once
// Whether the keys move the character. Main thread, for the shown account.
namespace GameCanvas {
bool isInWorld();  // no dialog, menu or panel is open over the game
// If the keys move the character, forgets all pressed and held ones, for example because it has arrived or the map
// changes.
void clearGameKeys();
}  // namespace GameCanvas
