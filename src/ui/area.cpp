/*
 * Tests a rectangle against the pointer state that GameCanvas holds.
 */
#include "ui/area.h"

#include "ui/GameCanvas.h"

bool Area::isHeld() const { return GameCanvas::isPointerHoldIn(x, y, w, h); }
// isHeld() is also true during the press, so the release is tested too.
bool Area::isTapped() const { return isHeld() && GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease(); }
bool Area::isPointedAt() const { return holds(GameCanvas::hoverX(), GameCanvas::hoverY()); }
