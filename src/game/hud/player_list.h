#pragma once
// The list of players in the map, at the right edge of the screen. The player can switch it on in the settings. A tap
// on a name makes the character walk to that player.
class mGraphics;

namespace GameScr {
void paintPlayerList(mGraphics& g);
bool touchPlayerList();  // true: a player in the list was tapped
}  // namespace GameScr
