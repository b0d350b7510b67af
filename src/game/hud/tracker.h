#pragma once
// The box below the status bar: what the own character has to do, or its party. The tabs and the arrow that folds it
// are in hud_touch.h.
#include "ui/area.h"

class mGraphics;

namespace GameScr {
void updateTracker();  // each tick, on screen
void paintTracker(mGraphics& g);
int trackerBottom();    // what stands below it begins here
int trackerRight();     // what stands beside it, there
bool isStickCovered();  // the party lies where it rests
int leftControlsTop();  // it all ends above the controls of the left hand

void tapPartyList(int x, int y);
}  // namespace GameScr
