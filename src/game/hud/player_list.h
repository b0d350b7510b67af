#pragma once
// Two parts of the game screen that the player can switch on: the logo at the top, and the list of players in the map.
// A tap on a player walks there.
class mGraphics;

namespace GameScr {
inline bool isLogoShown = true;
void paintLogo(mGraphics& g);
void paintPlayerList(mGraphics& g);
bool touchPlayerList();  // true: a player in the list was tapped
}  // namespace GameScr
