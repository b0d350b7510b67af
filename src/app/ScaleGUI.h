#pragma once
// The GUI scale and the zoom level fix the logical size of the screen for the whole run: the start screen's choices
// quit the program and hold from the next start.
namespace ScaleGUI {
inline double scale = 1;
inline double logicalWidth = 0, logicalHeight = 0;  // the window divided by the scale

void init();
double getDrawScale();  // window pixels for one logical pixel
bool hasRoomFor(int zoom, bool isWide);  // on less than 400 x 240, panels and buttons lie on each other
void saveWideZoom(bool on);
}  // namespace ScaleGUI

namespace MotherCanvas {
inline int zoom = 1;  // 1-4
inline int screenWidth = 0, screenHeight = 0;

void create();
int getWidth();  // logical pixels
int getHeight();
}  // namespace MotherCanvas
