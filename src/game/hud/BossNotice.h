#pragma once
// The banner beside the status bar: which bosses are there, and which will come. Asks the server every three seconds,
// for the current account.
#include "ui/area.h"

class mGraphics;

namespace BossNotice {
void update();
bool isShown();
bool covers(const Area& place);
void paint(mGraphics& g);
}  // namespace BossNotice
