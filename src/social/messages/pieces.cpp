/*
 * Decides whether a press in a scrolling area is a tap or a drag, and draws plain boxes.
 * TapOrScroll leaves the Scroll alone until the pointer has moved far enough, and isDragging then
 * marks the press as a drag until it ends.
 */
#include "social/messages/pieces.h"

#include <cstdlib>

#include "app/GameCanvas.h"
#include "game/hud/hud_touch.h"
#include "platform/mGraphics.h"
#include "ui/Scroll.h"
#include "ui/area.h"

namespace {
constexpr int dragStart = 8;

bool isDrag(const Area& area) {
  if (!GameCanvas::isPointerDown()) return true;  // the wheel
  const int x = GameCanvas::pxFirst(), y = GameCanvas::pyFirst();
  const int dx = std::abs(GameCanvas::px() - x), dy = std::abs(GameCanvas::py() - y);
  // Moving 5 across and 9 down is a drag; 12 across and 9 down is not. The press must have begun
  // inside the area, so a drag from elsewhere doesn't scroll it.
  return area.holds(x, y) && dy >= dragStart && dy > dx;
}
}  // namespace

namespace TinNhan {
bool IsTaken(const Area& area) {
  if (!area.isTapped()) return false;
  GameScr::consumeTap();
  return true;
}

bool TapOrScroll(Scroll& scroll, const Area& area) {
  const bool isHeld = GameCanvas::isPointerDown() || GameCanvas::isPointerJustRelease();
  if (scroll.isDragging && !isHeld) scroll.resetTouch();  // somebody else has taken the release
  if (!scroll.isDragging && IsTaken(area)) return true;
  // A running drag keeps getting updates even if the pointer comes back near its start, and the
  // release must reach the scroll as well so that it can finish.
  if (scroll.isDragging || isDrag(area)) scroll.updateKey();
  return false;
}

void FillBox(mGraphics& g, const Area& box, int fill, int edge) {
  g.setColor(fill);
  g.fillRect(box.x, box.y, box.w, box.h);
  g.setColor(edge);
  g.drawRect(box.x, box.y, box.w, box.h);
}
}  // namespace TinNhan
