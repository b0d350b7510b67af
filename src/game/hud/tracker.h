#pragma once
// The tracker: a box below the status bar with the character's tasks or its party. It can be folded. Its places are in
// hud_areas.h.
class mGraphics;

namespace GameScr {
// The same for all accounts.
inline bool isTrackerExpanded = true;
inline int trackerTab = 0;  // 0 tasks, 1 party
inline int trackerY = 0;    // upper end

void updateTracker();  // once a tick, for the shown account
void paintTracker(mGraphics& g);
int trackerBottom();    // its lower end
int trackerRight();     // its right end; 0 if it is folded
bool isStickCovered();  // the party list covers the place of the stick

bool touchPartyBox();  // true: the party list has used the tap
void tapPartyList(int x, int y);
}  // namespace GameScr
