#include "panel/UiNotice.h"

#include <algorithm>
#include <cmath>

#include "platform/Image.h"
#include "platform/mGraphics.h"
#include "ui/hud_images.h"

namespace {
constexpr int dotSize = 9;

// The distance of the dot's middle from the right and upper edge of the control. On a round control, the dot is at 45
// degrees, a little inside the edge.
int inset(int size, bool isRound) {
  const int wanted = isRound ? int(std::ceil(size * 0.5 * 0.29289317 + 4.5961943)) : 7;
  return std::min(wanted, size / 2);
}
}  // namespace

void UiNotice::paintDot(mGraphics& g, const Area& control, bool isRound) {
  if (control.w <= dotSize || control.h <= dotSize) return;
  const int in = inset(std::min(control.w, control.h), isRound);
  const int x = control.x + control.w - in, y = control.y + in;
  g.drawImage(hud::noticeDot, x, y, mGraphics::CENTER);
}
