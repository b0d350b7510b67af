#pragma once
// The banner beside the status bar that announces bosses: those that have appeared, and those that will come. Each
// account requests the list every three seconds, also in the background.
#include "ui/area.h"

class mGraphics;

namespace BossNotice {
void update();
bool isShown();
bool covers(const Area& place);
void paint(mGraphics& g);
}  // namespace BossNotice
