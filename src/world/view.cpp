/*
 * Compares a point with the camera's rectangle, edges included, which is extended by roomBelow at
 * the bottom.
 */
#include "world/view.h"

#include "world/camera.h"

namespace {
constexpr int roomBelow = 30;
}

bool isInWorldView(int x, int y) {
  const int left = GameScr::getCameraX(), top = GameScr::getCameraY();
  return x >= left && x <= left + GameScr::viewWidth && y >= top && y <= top + GameScr::viewHeight + roomBelow;
}
