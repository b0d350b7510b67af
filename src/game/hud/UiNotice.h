#pragma once
// The red dot on a button that leads to something new.
#include "ui/area.h"

class mGraphics;

namespace UiNotice {
// True if the bag has something new that the player hasn't seen yet. Of the current account.
bool hasNotice();
void markNotice();
void update();  // once a tick: ends the notice when the player looks at the bag

void paintDot(mGraphics& g, const Area& control, bool isRound);  // at its top right corner
}  // namespace UiNotice
