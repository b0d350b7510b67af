#pragma once
// The tracker: a box below the status bar with the character's tasks or its party. The tabs and the arrow that folds it
// are in hud_touch.h.
#include "ui/area.h"

class mGraphics;

namespace GameScr {
void updateTracker();  // once a tick, for the shown account
void paintTracker(mGraphics& g);
int trackerBottom();    // its lower end
int trackerRight();     // its right end; 0 if it is folded
bool isStickCovered();  // the party list covers the place of the stick
int leftControlsTop();  // upper end of the movement controls

void tapPartyList(int x, int y);
}  // namespace GameScr
