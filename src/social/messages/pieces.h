#pragma once
// Small things that the views and overlays of the messages window share.
#include <string>

#include "base/ref.h"

struct Area;
class Scroll;
class mFont;
class mGraphics;

namespace TinNhan {
// True: it was tapped. A press scrolls it only once it has moved upwards or downwards: until then it may be a tap.
bool TapOrScroll(Scroll& scroll, const Area& area);
bool IsTaken(const Area& area);  // tapped, and nobody else sees that tap

constexpr int contentTop = 12, contentBottom = 20;  // empty, over a view's first entry and after its last
constexpr int rowTextX = 48, rowMargin = 8;

void FillBox(mGraphics& g, const Area& box, int fill, int edge);
void FillRow(mGraphics& g, const Area& row, bool isOpen);
void PaintButton(mGraphics& g, const Area& box, const std::string& caption, const Ref<mFont>& font, bool isEnabled);
}  // namespace TinNhan
