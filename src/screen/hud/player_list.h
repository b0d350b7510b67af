#pragma once
// The list of players in the map, at the right edge of the screen. It is shown if the player has switched it on in the
// settings, but not together with the side page. A tap on a name moves the character to that player at once.
class mGraphics;

namespace GameScr {
void paintPlayerList(mGraphics& g);
bool touchPlayerList();  // true: a player in the list was tapped
}  // namespace GameScr
