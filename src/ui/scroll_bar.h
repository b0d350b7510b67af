#pragma once
// A scroll bar that can be pressed, right of the view of a vertical list: an arrow at each end, the thumb between.
class Scroll;
class mGraphics;

constexpr int scrollBarWidth = 14;
void paintScrollMark(mGraphics& g, const Scroll& scroll);  // a narrow one inside, only to be seen
void paintScrollBar(mGraphics& g, const Scroll& scroll);   // nothing when all of it is in view
bool handleScrollBar(Scroll& scroll, bool& isHeld);        // once a tick. True: it has the pointer
