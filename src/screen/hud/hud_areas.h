#pragma once
// The areas of the HUD's touch controls, for painting and for taps. Most have the size of their picture. Other headers
// have the movement keys (hud_layout.h), the fight buttons (combat_hud.h), the chat box and the status bar. Logical
// pixels.
#include "ui/area.h"

namespace GameScr {
struct HudFeature;

constexpr int moveKeySize = 34;
constexpr int fightButtonsWidth = 156;  // width of the fight buttons at the right edge
int moveControlsWidth();                // width of the movement controls at the left edge
int moveControlsTop();                  // upper end of the movement controls
Area stepButton();                      // moves the character to its target at once; only shown with the stick

Area pageButton();  // switches between the fight buttons and the feature buttons
Area sideButton(const HudFeature& feature);

Area gridButton(const HudFeature& feature);
Area gridArea();    // all buttons of the grid
Area gridHandle();  // folds and unfolds the grid

Area quickMenuButton();
Area quickMenuEntry(int index);

// The tracker's arrow, its two tabs, and the box below them with the tasks or the party.
Area trackerArrow();
Area trackerTabButton(int index);
Area trackerBox(int width, int height);
}  // namespace GameScr
