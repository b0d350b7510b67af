#pragma once
// Small things that the views and overlays of the messages window share.
struct Area;
class Scroll;
class mGraphics;

namespace TinNhan {
// True: it was tapped. A press scrolls it only once it has moved upwards or downwards: until then it may be a tap.
bool TapOrScroll(Scroll& scroll, const Area& area);
bool IsTaken(const Area& area);  // tapped, and nobody else sees that tap

void FillBox(mGraphics& g, const Area& box, int fill, int edge);
}  // namespace TinNhan
