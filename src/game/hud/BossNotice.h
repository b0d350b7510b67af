#pragma once
// The banner beside the status bar: which bosses are there and which are about to come. The running TAB's server is
// asked every three seconds.
class mGraphics;

namespace BossNotice {
void update();
bool isShown();
void paint(mGraphics& g);
}  // namespace BossNotice
