#pragma once
// The banner beside the status bar: which bosses are there and which are about to come. The running TAB's server is
// asked every three seconds.
#include "ui/area.h"

class mGraphics;

namespace BossNotice {
void update();
bool isShown();
bool isOver(const Area& place);
void paint(mGraphics& g);
}  // namespace BossNotice
