#pragma once
// The size of the view, and the camera of the current account. The camera follows the own character and stays inside
// the map. Logical pixels.
#include "tabs/tab.h"
#include "world/Moving.h"

namespace GameScr {
inline int viewWidth = 0, viewHeight = 0, viewHalfWidth = 0, viewHalfHeight = 0;
inline int viewTwoThirdsHeight = 0;
constexpr int hudBarHeight = 8;  // along the bottom edge

#define CAMERA_STATE(ROW)                                                               \
  ROW(int, getCameraTargetX, setCameraTargetX, targetX, 0)                              \
  ROW(int, getCameraTargetY, setCameraTargetY, targetY, 0)                              \
  ROW(int, getCameraMaxX, setCameraMaxX, maxX, 0)                                       \
  ROW(int, getCameraMaxY, setCameraMaxY, maxY, 0)                                       \
  ROW(int, getCameraYRemainder, setCameraYRemainder, yRemainder, 0) /* in 1/16 pixel */ \
  ROW(int, getCameraYSpeed, setCameraYSpeed, ySpeed, 0)                                 \
  ROW(int, getTileStartX, setTileStartX, tileStartX, 0)                                 \
  ROW(int, getTileStartY, setTileStartY, tileStartY, 0)                                 \
  ROW(int, getTileEndX, setTileEndX, tileEndX, 0)                                       \
  ROW(int, getTileEndY, setTileEndY, tileEndY, 0)
CAMERA_STATE(TAB_DECLARE)
Moving& getCamera();  // the upper left corner of the view
int getCameraX();     // while a frame is painted, a position between those of the last two ticks
int getCameraY();
void setCameraX(int x);
void setCameraY(int y);

void loadCamera();    // sets sizes and limits for the current map, and moves the camera to the own character
void followCamera();  // call once a tick
void updateVisibleTiles();
int groundLine();  // where the map's usual ground is on the screen (y) while the character stands on it
}  // namespace GameScr
