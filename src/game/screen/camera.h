#pragma once
// The size of the view, and the camera of the current account. The camera follows the own character and stays inside
// the map. Logical pixels.
namespace GameScr {
inline int viewWidth = 0, viewHeight = 0, viewHalfWidth = 0, viewHalfHeight = 0;
inline int viewTwoThirdsHeight = 0;
constexpr int hudBarHeight = 8;  // along the bottom edge

void loadCamera();    // after a map has loaded: sets sizes and limits, and moves the camera to the own character
void followCamera();  // call once a tick
void updateVisibleTiles();
int groundLine();  // y on the screen at which the map's usual ground is painted while the character stands on it
}  // namespace GameScr
