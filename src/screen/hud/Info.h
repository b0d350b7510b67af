#pragma once
// The ticker: texts that slide in at the top of the screen, stay for a while and scroll out, one after another. For the
// current account. The game screen updates and paints it.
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
// Tries to add the text to a similar one that is shown or is the last in the queue. False if the text needs its own
// place in the queue. If the same text is there already, returns true and changes nothing.
bool tryMerge(const std::string& text);
void update();
void paint(mGraphics& g);
}  // namespace Info
