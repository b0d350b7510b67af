/*
 * Paints the scroll position of a Scroll, as a thin mark inside the view or as a bar to the right
 * of it, and moves the Scroll by that bar. Thumb size and position follow from viewH and maxY. The
 * caller keeps isHeld between calls, because a drag lasts many ticks.
 */
#include "ui/scroll_bar.h"

#include <algorithm>

#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/area.h"

namespace {
constexpr int arrowHeight = 17, smallestThumb = 18, arrowStep = 36;

Area barOf(const Scroll& s) { return {s.viewX + s.viewW, s.viewY, scrollBarWidth, s.viewH}; }
int trackOf(const Scroll& s) { return s.viewH - 2 * arrowHeight; }
int thumbOf(const Scroll& s) {
  // A view of 200 with maxY 200 has a track of 166 and a thumb of 83. With maxY 3000 the share
  // would be 10, so the thumb gets 18.
  return std::min(trackOf(s), std::max(smallestThumb, trackOf(s) * s.viewH / std::max(1, s.viewH + s.maxY)));
}
// Sets both values, so that the content is at the target at once.
void scrollTo(Scroll& s, int target) { s.targetY = s.offsetY = std::clamp(target, 0, s.maxY); }
}  // namespace

void paintScrollMark(mGraphics& g, const Scroll& s) {
  if (s.maxY <= 0) return;
  const int h = std::max(12, s.viewH * s.viewH / (s.viewH + s.maxY));
  // The offset is clamped for painting, so the mark stays inside the view even if the content is
  // beyond an end.
  const int y = std::clamp(s.offsetY, 0, s.maxY) * (s.viewH - h) / s.maxY;
  g.setColor(Paint::boxBorder);
  g.fillRect(s.viewX + s.viewW - 2, s.viewY + y, 2, h);
}

void paintScrollBar(mGraphics& g, const Scroll& s) {
  if (s.maxY <= 0) return;
  const auto bar = barOf(s);
  g.setColor(Paint::darkColor);
  g.fillRect(bar.x, bar.y, bar.w, bar.h);
  g.drawImage(Paint::upArrowImage, bar.x + bar.w / 2, bar.y + arrowHeight / 2, mGraphics::CENTER);
  g.drawImage(Paint::downArrowImage, bar.x + bar.w / 2, bar.y + bar.h - arrowHeight / 2, mGraphics::CENTER);
  const int freeTrack = trackOf(s) - thumbOf(s);
  const int y = bar.y + arrowHeight + std::clamp(s.offsetY, 0, s.maxY) * freeTrack / s.maxY;
  g.setColor(Paint::accentColor);
  g.fillRect(bar.x + 2, y, bar.w - 4, thumbOf(s));
}

bool handleScrollBar(Scroll& s, bool& isHeld) {
  if (s.maxY <= 0 || s.isDragging) return isHeld = false;
  const auto bar = barOf(s);
  const int y = GameCanvas::py() - bar.y;
  const bool isOnArrow = y < arrowHeight || y > bar.h - arrowHeight;
  // Without !isHeld, letting go of the thumb over an arrow would also scroll a step.
  if (bar.isTapped() && !isHeld && isOnArrow) {
    s.targetY = std::clamp(s.targetY + (y < arrowHeight ? -arrowStep : arrowStep), 0, s.maxY);
    GameCanvas::clearPointer();
    return true;
  }
  if (!GameCanvas::isPointerDown()) {
    const bool wasHeld = isHeld;
    // The release ends the drag and must not reach what lies under the pointer.
    if (wasHeld) GameCanvas::clearPointer();
    isHeld = false;
    return wasHeld;
  }
  // Tests where the press began, so a drag goes on when the pointer leaves the bar sideways.
  const bool isPressed = bar.holds(GameCanvas::pxFirst(), GameCanvas::pyFirst());
  isHeld |= isPressed && !isOnArrow;
  const int freeTrack = trackOf(s) - thumbOf(s);
  // Puts the thumb's middle under the pointer. With the 83 pixel thumb above, y = 99 gives (99 -
  // 17 - 41) * 200 / 83 = 98, about half of maxY.
  if (isHeld && freeTrack > 0) scrollTo(s, (y - arrowHeight - thumbOf(s) / 2) * s.maxY / freeTrack);
  return isPressed;
}
