#pragma once
// The tracker: a box below the status bar with the character's tasks or its party. The player can fold it. hud_areas.h
// has the places of its parts.
class mGraphics;

namespace GameScr {
// These values are the same for all accounts.
inline bool isTrackerExpanded = true;
inline int trackerTab = 0;  // 0 tasks, 1 party
inline int trackerY = 0;    // upper end

void updateTracker();  // once a tick, for the shown account
void paintTracker(mGraphics& g);
int trackerBottom();    // y of its lower end
int trackerRight();     // x of its right end; 0 if it is folded
bool isStickCovered();  // true: the party box covers the place of the stick

bool touchPartyBox();  // true: the party box has used the pointer
void tapPartyList(int x, int y);
}  // namespace GameScr
