#pragma once
// The red dot on a button that leads to something new.
#include "ui/area.h"

class mGraphics;

namespace UiNotice {
void paintDot(mGraphics& g, const Area& control, bool isRound);  // at the upper right corner of the control
}  // namespace UiNotice
