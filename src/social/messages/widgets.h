#pragma once
// Helpers for the views and overlays of the messages window.
#include <string>

#include "base/ref.h"

struct Area;
class Scroll;
class mFont;
class mGraphics;

namespace TinNhan {
// True if the area was tapped. A press scrolls only after it has moved up or down, because until then it may be a tap.
bool TapOrScroll(Scroll& scroll, const Area& area);
bool TakeTap(const Area& area);  // true if the area was tapped; no other code gets that tap

constexpr int contentTop = 12, contentBottom = 20;  // space above the first entry of a view, and below the last one
constexpr int rowTextX = 48, rowMargin = 8;

void FillBox(mGraphics& g, const Area& box, int fill, int edge);
void FillRow(mGraphics& g, const Area& row, bool isOpen);
void PaintButton(mGraphics& g, const Area& box, const std::string& caption, const Ref<mFont>& font, bool isEnabled);
}  // namespace TinNhan
