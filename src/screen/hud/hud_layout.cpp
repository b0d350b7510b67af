/*
 * Computes the places of the movement keys and fight buttons from the size of the view, and where
 * the countdowns begin.
 */
#include "screen/hud/hud_layout.h"

#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "world/camera.h"

namespace {
const At started{Moment::Started, "touch buttons", GameScr::layoutButtons};
}

namespace GameScr {
void layoutButtons() {
  const int w = viewWidth, h = viewHeight;
  const auto shift = [](int wide, int narrow) { return GameCanvas::width >= 450 ? wide : narrow; };

  leftKeyX = 1 + shift(10, 0), leftKeyY = h - 38;
  rightKeyX = 42 + shift(45, 12), rightKeyY = h - 38;
  upKeyX = 22 + shift(28, 6), upKeyY = h - 69 + shift(-15, -5);
  attackButtonX = w - 73, attackButtonY = h - 58;
  hpButtonX = w - 151, hpButtonY = h - 77;
  mpButtonX = w - 151, mpButtonY = h - 38;
  focusButtonX = w - 47, focusButtonY = h - 137;

  // These build on the places set above, so they have to come after them. Index 0 is unused, since
  // the attack button has its own place.
  skillButtonX = {0, mpButtonX + 36, hpButtonX + 42, attackButtonX - 3, attackButtonX + 35};
  skillButtonY = {0, mpButtonY, hpButtonY, attackButtonY - 40, attackButtonY - 35};
  skillButtonOffsetX = 0;
  // A height of 400 gives 80; the value stays at 100 on high screens.
  countdownsY = GameCanvas::height > 504 ? 100 : GameCanvas::height / 5;
}
}  // namespace GameScr
