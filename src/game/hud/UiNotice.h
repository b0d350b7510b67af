#pragma once
// The red dot on a button that leads to something new.
#include "ui/area.h"

class mGraphics;

namespace UiNotice {
// Something has come into the running TAB's bag and was not looked at.
bool hasNotice();
void markNotice();
void update();  // each tick: whoever sees the bag has seen it

void paintDot(mGraphics& g, const Area& control, bool isRound);  // at its top right corner
}  // namespace UiNotice
