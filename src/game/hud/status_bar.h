#pragma once
// The bar at the top left with what the own character is made of: hit points, mana, level, experience, power. Whatever
// else stands at the top of the screen takes its place from it. Logical pixels of the screen.
#include "ui/area.h"

namespace GameScr {
int topEdge();     // below the health warning
Area statusBar();  // with its picture's size; without one it isn't drawn
Area levelBadge();
Area topRoom();     // what is free beside it
Area tickerRoom();  // there, in place of the boss notice, or below the buttons that have taken it
Area toastRoom();   // the row of the newest toast; others rise from it
void layoutTop();   // each tick: the minimap keeps to the same edge
}  // namespace GameScr
