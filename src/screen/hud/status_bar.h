#pragma once
// The bar at the top left with the character's hit points, mana, level, experience and power. Also the places of the
// ticker, the toasts and the minimap. Logical pixels.
#include "ui/area.h"

namespace GameScr {
// The distance from the minimap's left edge to the right edge of the screen. The minimap doesn't reach the right edge,
// because the window may cut off two pixels there.
constexpr int minimapFromRight = 64;

int topEdge();     // y below the health warning; 0 without one
Area statusBar();  // empty if its picture is missing
Area levelBadge();
Area topRoom();       // the free room beside the status bar, up to the grid of buttons
Area tickerRoom();    // in topRoom(), or below the grid of buttons if topRoom() is too narrow
Area toastRoom();     // the place of the newest toast; older ones move up from there
void placeMinimap();  // once a tick: places the minimap below topEdge()
}  // namespace GameScr
