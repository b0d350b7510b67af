/*
 * Draws the boxes, rows and buttons of the messages window and tells taps from drags. TapOrScroll
 * tries the tap first and passes the input to the Scroll only when isDrag agrees or a drag is
 * already going on. TakeTap uses up the tap, so where areas overlap the first caller gets it.
 */
#include "social/messages/widgets.h"

#include <cstdlib>

#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/area.h"

namespace {
constexpr int dragStart = 8;

// The press must begin in the area and move at least 8 up or down, and further than sideways: 3
// across and 10 down is a drag, 10 across and 8 down isn't.
bool isDrag(const Area& area) {
  if (!GameCanvas::isPointerDown()) return true;  // without a press, only the mouse wheel can scroll
  const int x = GameCanvas::pxFirst(), y = GameCanvas::pyFirst();
  const int dx = std::abs(GameCanvas::px() - x), dy = std::abs(GameCanvas::py() - y);
  return area.holds(x, y) && dy >= dragStart && dy > dx;
}
}  // namespace

namespace TinNhan {
bool TakeTap(const Area& area) {
  if (!area.isTapped()) return false;
  GameCanvas::consumeTap();
  return true;
}

bool TapOrScroll(Scroll& scroll, const Area& area) {
  // During a drag no tap is taken, so letting go doesn't press what lies there.
  if (!scroll.isDragging && TakeTap(area)) return true;
  if (scroll.isDragging || isDrag(area)) scroll.updateKey();
  return false;
}

void FillBox(mGraphics& g, const Area& box, int fill, int edge) {
  g.setColor(fill);
  g.fillRect(box.x, box.y, box.w, box.h);
  g.setColor(edge);
  g.drawRect(box.x, box.y, box.w, box.h);
}

void FillRow(mGraphics& g, const Area& row, bool isOpen) {
  FillBox(g, row, isOpen ? Paint::frameColor : Paint::messagesRowColor, 0x666666);
}

void PaintButton(mGraphics& g, const Area& box, const std::string& caption, const Ref<mFont>& font, bool isEnabled) {
  // A disabled button never looks pressed.
  const bool isPressed = isEnabled && GameCanvas::isPointerDown() && box.isHeld();
  const int fill = isPressed ? 0x404040 : isEnabled ? Paint::frameColor : 0x808080;
  FillBox(g, box, fill, isEnabled ? Paint::messagesEdgeColor : 0xA0A0A0);
  const auto& written = isEnabled ? font : mFont::style12;
  written->drawString(g, caption, box.x + box.w / 2, box.y + (box.h - written->getHeight()) / 2, mFont::CENTER);
}
}  // namespace TinNhan
