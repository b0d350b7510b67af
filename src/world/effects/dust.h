#pragma once
// The small dust clouds beside a character that runs or lands. Part of GameCanvas. With reduced graphics there are
// none.
class mGraphics;

namespace GameCanvas {
void loadPuffImages();
// side: 1 left of the character, -1 right of it. False: there is dust on this side already, or graphics are reduced.
bool startDust(int side, int x, int y);
void updateDust();
void paintDust(mGraphics& g);
}  // namespace GameCanvas
