#pragma once
// A scroll bar at the right of a vertical list, with an arrow at each end. The player can press and drag it.
class Scroll;
class mGraphics;

constexpr int scrollBarWidth = 14;
void paintScrollMark(mGraphics& g, const Scroll& scroll);  // a thin bar inside the list that only shows the position
void paintScrollBar(mGraphics& g, const Scroll& scroll);   // paints nothing if the whole list is in view
bool handleScrollBar(Scroll& scroll, bool& isHeld);        // call every tick; true if it has used the pointer
