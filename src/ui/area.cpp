#include "ui/area.h"

#include "app/GameCanvas.h"

bool Area::isHeld() const { return GameCanvas::isPointerHoldIn(x, y, w, h); }
bool Area::isTapped() const { return isHeld() && GameCanvas::isPointerClick() && GameCanvas::isPointerJustRelease(); }
bool Area::isPointedAt() const { return holds(GameCanvas::hoverX(), GameCanvas::hoverY()); }
