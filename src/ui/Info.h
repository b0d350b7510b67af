#pragma once
// The server ticker: texts slide in along a dark band at the top, hold and scroll out, one after another. Each TAB has
// its own; the game screen updates it every tick and paints it where its HUD has room.
#include <string>

#include "base/MyVector.h"
#include "tabs/tab.h"

class InfoItem;
class mFont;
class mGraphics;

#define INFO_STATE(ROW)                                   \
  ROW(Ref<InfoItem>, getCurrent, setCurrent, current, {}) \
  ROW(int, getState, setState, phase, 5)

namespace Info {
INFO_STATE(TAB_DECLARE)
MyVector<InfoItem>& getQueue();

void addInfo(const std::string& text, int holdTicks, Ref<mFont> font);
bool tryMerge(const std::string& text);  // true: nothing to queue, an earlier text has taken it
void update();
void paint(mGraphics& g);
}  // namespace Info
