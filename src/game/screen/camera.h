#pragma once
// The size of the world's view, and the running TAB's camera: it follows the own character and stays inside the map.
// Logical pixels.
namespace GameScr {
inline int viewWidth = 0, viewHeight = 0, viewHalfWidth = 0, viewHalfHeight = 0;
inline int viewTwoThirdsHeight = 0;
constexpr int hudBarHeight = 8;  // along the bottom edge

void loadCamera();    // sizes, limits, and a first look at the own character
void followCamera();  // one tick
void updateVisibleTiles();
int groundLine();  // where most of the ground begins on the screen while nobody jumps
}  // namespace GameScr
