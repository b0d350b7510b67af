#pragma once
// The size of the world's view and where the running TAB's camera begins. Logical pixels.
namespace GameScr {
inline int viewWidth = 0, viewHeight = 0, viewHalfWidth = 0, viewHalfHeight = 0;
inline int hudBarHeight = 39;  // what the view leaves free along the bottom edge

void loadCamera(bool fullHeight);
}  // namespace GameScr
