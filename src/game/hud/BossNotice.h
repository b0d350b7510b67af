#pragma once
// The banner beside the status bar with the bosses that are there or will come. Each account asks the server for them
// every three seconds, also in the background.
#include "ui/area.h"

class mGraphics;

namespace BossNotice {
void update();
bool isShown();
bool covers(const Area& place);
void paint(mGraphics& g);
}  // namespace BossNotice
