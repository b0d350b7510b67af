/*
 * Moves a lantern up at a steady pace and lets its light flicker.
 */
#include "world/effects/Lanterns.h"

#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "world/SmallImage.h"

namespace {
constexpr int step = 3, climb = 150;
constexpr int brightIcon = 1292, dimIcon = 1291;
}  // namespace

void Lanterns::update() {
  y -= step;
  // 50 updates climb 150, which isn't enough; the 51st reaches 153.
  if (startY - y > climb) finished = true;
}

void Lanterns::paint(mGraphics& g) {
  const int icon = GameCanvas::gameTick % 10 < 8 ? brightIcon : dimIcon;
  SmallImage::drawSmallImage(g, icon, x, y, 0, mGraphics::CENTER);
}
