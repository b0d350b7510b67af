#pragma once
// The size of the view, and the camera of the current account. The camera follows the own character and stays inside
// the map. Logical pixels.
namespace GameScr {
inline int viewWidth = 0, viewHeight = 0, viewHalfWidth = 0, viewHalfHeight = 0;
inline int viewTwoThirdsHeight = 0;
constexpr int hudBarHeight = 8;  // along the bottom edge

void loadCamera();    // sets sizes and limits for the current map, and moves the camera to the own character
void followCamera();  // call once a tick
void updateVisibleTiles();
int groundLine();  // where the map's usual ground is on the screen (y) while the character stands on it
}  // namespace GameScr
