#pragma once
// The red dot on a button that leads to something new, and whether there is something new in the bag.
#include "ui/area.h"

class mGraphics;

namespace UiNotice {
// True if the current account's bag has something new that the player hasn't seen yet.
bool hasNotice();
void markNotice();
void update();  // once a tick: ends the notice when the player's bag is open

void paintDot(mGraphics& g, const Area& control, bool isRound);  // at the upper right corner of the control
}  // namespace UiNotice
