#pragma once
// The size of the window, the GUI scale and the zoom level, which together set the logical size of the screen. A change
// takes effect at the next start, so the program quits when the player has made one on the start screen.
namespace ScaleGUI {
inline double scale = 1;
inline double logicalWidth = 0, logicalHeight = 0;  // window size divided by scale

void restoreWindowSize();  // call it before init()
void saveWindowSize(int width, int height);
void init();
double getDrawScale();  // window pixels per logical pixel
// False if less than 400 x 240 logical pixels would be left, because panels and buttons would overlap. Zoom 1 is always
// possible.
bool hasRoomFor(int zoom, bool isWide);
void saveWideZoom(bool on);
}  // namespace ScaleGUI

namespace MotherCanvas {
inline int zoom = 1;  // 1-4
inline int screenWidth = 0, screenHeight = 0;

void create();
int getWidth();  // logical pixels
int getHeight();
}  // namespace MotherCanvas
