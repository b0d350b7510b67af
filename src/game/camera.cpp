/*
 * Works out the size of the world's view from the canvas.
 */
#include "game/camera.h"

#include "app/GameCanvas.h"

namespace GameScr {
void loadCamera(bool fullHeight) {
  const bool isLarge = GameCanvas::isTouchControlLarge;
  viewWidth = GameCanvas::width;
  hudBarHeight = isLarge ? 8 : 39;
  viewHeight = GameCanvas::height - hudBarHeight - 20;
  // Replaces the height from above: a canvas of 320 with small controls gives 320 - 39 - 20 = 261,
  // but here the full 320.
  if (fullHeight || isLarge) viewHeight = GameCanvas::height;
  viewHalfWidth = viewWidth / 2;
  viewHalfHeight = viewHeight / 2;
}
}  // namespace GameScr
