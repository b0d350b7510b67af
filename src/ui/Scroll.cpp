/*
 * Turns wheel and finger input into a scroll position and a selected item. Each tick step()
 * handles the wheel, then a press or drag, then the release, and updatePos() moves the list while
 * no finger holds it. The target stays within the limits when input moves it, while the drawn
 * offset may be pulled beyond them and glides back afterwards.
 */
#include "ui/Scroll.h"

#include <algorithm>
#include <cstdlib>

#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "ui/area.h"

namespace {
constexpr int longPressTicks = 5;
constexpr int tapRange = 20;
constexpr int flingDistance = 10;  // if the finger moved further in the last three ticks, the list scrolls on
constexpr int flingSpeed = 1000;
constexpr int wheelStep = 40;

int dividedOrZero(int a, int b) { return b == 0 ? 0 : a / b; }

// Covers a quarter of the distance per tick. A distance of 10 gives 40 sixteenths: 2 pixels now
// and a carry of 8. The carry stays within 0 to 15 for negative distances too, so short distances
// still reach the target.
void ease(int& offset, int target, int& carry) {
  const int sum = carry + (target - offset) * 4;
  offset += sum >> 4;
  carry = sum & 15;
}
}  // namespace

// The scroll position and its limits, either across or down.
struct Scroll::Axis {
  // References to the members of Scroll, so even a const Axis& changes the real scroll position.
  int &target, &offset;
  int max, view, pointer;
};

void Scroll::setStyle(int count, int size, int x, int y, int w, int h, bool vertical, int columnCount) {
  itemCount = count;
  itemSize = size;
  viewX = x, viewY = y, viewW = w, viewH = h;
  isVertical = vertical;
  columns = columnCount;
  (vertical ? maxY : maxX) = std::max(0, count * size - (vertical ? h : w));
}

ScrollResult Scroll::updateKey() { return isVertical ? updateKeyVertical() : updateKeyHorizontal(); }
ScrollResult Scroll::updateKeyVertical() { return step({targetY, offsetY, maxY, viewY, GameCanvas::py()}); }
ScrollResult Scroll::updateKeyHorizontal() { return step({targetX, offsetX, maxX, viewX, GameCanvas::px()}); }

// Takes a position within the content, not on the screen. In a grid with cells of 30 and 5
// columns, a point 70 across and 65 down is column 2, row 2, so item 12. The result isn't limited
// to itemCount, so callers have to check it.
int Scroll::itemAt(int position) const {
  const int row = dividedOrZero(position, itemSize);
  if (!isVertical || columns <= 1) return row;
  return dividedOrZero(targetX + GameCanvas::px() - viewX, itemSize) + columns * row;
}

ScrollResult Scroll::step(Axis a) {
  turnWheel(a);
  const bool isReleased = !GameCanvas::isPointerDown() && !GameCanvas::isPointerJustRelease();
  if (isDragging && isReleased) resetTouch();  // other code has handled the release
  const bool hasBegunHere = Area{viewX, viewY, viewW, viewH}.holds(GameCanvas::pxFirst(), GameCanvas::pyFirst());
  if (GameCanvas::isPointerDown()) {
    if (isDragging) drag(a);
    else if (hasBegunHere) press(a);
  }
  bool isFinish = false;
  if (GameCanvas::isPointerJustRelease() && isDragging) {
    // Uses up the release so that other code doesn't act on it too. dragTicks is cleared only
    // after release(), which still needs it.
    GameCanvas::isPointerJustRelease() = false;
    isFinish = release(a);
    isDragging = false;
    dragTicks = 0;
  }
  return {isDragging, selected, isFinish};
}

void Scroll::turnWheel(const Axis& a) {
  auto& turned = GameCanvas::wheel();
  if (turned == 0 || isDragging || !GameCanvas::isPointerIn(viewX, viewY, viewW, viewH)) return;
  speed = 0;
  a.target = std::clamp(a.target - int(turned * wheelStep), 0, a.max);
  turned = 0;
}

void Scroll::press(const Axis& a) {
  history.fill(a.pointer);
  wasMoving = speed != 0;
  pressPos = a.pointer;
  speed = 0;
  selected = -1;
  isDragging = true;
}

void Scroll::drag(const Axis& a) {
  // A long press counts only while the finger hasn't moved. Setting pressPos to -1000 keeps it
  // from being selected again and keeps the release from counting as a tap.
  if (++dragTicks > longPressTicks && a.pointer == pressPos && !wasMoving) {
    selected = itemAt(pressPos + a.target - a.view);
    pressPos = -1000;
  }
  const int moved = a.pointer - history[0];
  if (moved != 0) selected = -1;
  history = {a.pointer, history[0], history[1]};
  a.target = std::clamp(a.target - moved, 0, a.max);
  const bool isBeyond = a.offset < 0 || a.offset > a.max;
  // Beyond a limit the list follows at half speed: from offset 0, two pulls of 10 give -10 and
  // then -15, while the target stays 0.
  a.offset -= isBeyond ? moved / 2 : moved;
}

// Handles a release. Returns true if it selects an item.
bool Scroll::release(const Axis& a) {
  const int sideways = isVertical ? GameCanvas::px() - GameCanvas::pxFirst() : GameCanvas::py() - GameCanvas::pyFirst();
  const bool isSideways = std::abs(sideways) >= tapRange;  // the finger has moved across the list: select nothing
  const bool isTap =
      !isSideways && std::abs(a.pointer - history[0]) < tapRange && std::abs(a.pointer - pressPos) < tapRange;
  if (isTap && !wasMoving) {
    speed = 0;
    pressPos = -1000;
    a.target = std::clamp(a.offset, 0, a.max);
    selected = itemAt(a.offset + a.pointer - a.view);
    return true;
  }
  // A long press has already set selected in drag(), so the release only confirms it.
  if (selected >= 0) return !isSideways && dragTicks > longPressTicks;
  if (wasMoving) return false;
  if (a.offset < 0 || a.offset > a.max) {
    a.target = std::clamp(a.offset, 0, a.max);
  } else {
    const int moved = a.pointer - history[2];
    speed = moved > flingDistance ? -flingSpeed : moved < -flingDistance ? flingSpeed : 0;
  }
  return false;
}

void Scroll::updatePos() {
  if (isDragging) return;
  if (speed != 0) {
    int &target = isVertical ? targetY : targetX, &offset = isVertical ? offsetY : offsetX;
    const int wanted = target + speed / 100;
    target = std::clamp(wanted, 0, isVertical ? maxY : maxX);
    // Within the limits the offset jumps along with the target; at a limit it eases there instead.
    // From a speed of 1000 the ticks move 10, 9, 8 and 7 pixels, and so on until the speed drops
    // to 0.
    if (target == wanted) offset = target;
    speed = std::abs(speed * 9) > 999 ? speed * 9 / 10 : 0;
  }
  if (offsetX != targetX) ease(offsetX, targetX, carryX);
  if (offsetY != targetY) ease(offsetY, targetY, carryY);
}

// Centres the item that starts at this pixel: 120 with a view of 100 and items of 24 gives 120 -
// 38 = 82. Only the target changes, so updatePos() glides there.
void Scroll::moveTo(int pixel) {
  if (isVertical) targetY = std::clamp(pixel - (viewH - itemSize) / 2, 0, maxY);
  else targetX = std::clamp(pixel - (viewW - itemSize) / 2, 0, maxX);
}

// Leaves a press or a running scroll alone; resetTouch() ends those and keeps the position.
void Scroll::clear() {
  targetX = targetY = offsetX = offsetY = carryX = carryY = 0;
  viewW = viewH = maxX = maxY = 0;
}

void Scroll::resetTouch() {
  isDragging = wasMoving = false;
  dragTicks = pressPos = speed = 0;
  history.fill(0);
  selected = -1;
}

void Scroll::setClipRect(mGraphics& g, int x, int y, int w, int h) {
  g.setClip(x, y, w, h - 1);
  // Replaces the earlier translation instead of adding to it, so items are drawn at their
  // unscrolled screen positions. The caller has to restore clip and translation afterwards.
  g.translate(-g.getTranslateX() - offsetX, -g.getTranslateY() - offsetY);
}
void Scroll::setClip(mGraphics& g) { setClipRect(g, viewX, viewY, viewW, viewH); }
