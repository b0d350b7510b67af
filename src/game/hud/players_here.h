#pragma once
// Two things that the player can have on the game screen: the logo at the top, and who else is in the map, each with a
// tap to go there.
class mGraphics;

namespace GameScr {
inline bool isLogoShown = true;
void paintLogo(mGraphics& g);
void paintPlayersHere(mGraphics& g);
bool touchPlayersHere();  // true: the tap was for one of them
}  // namespace GameScr
