#pragma once
// The lines below the tracker: effects on the own character, what waits for the player, the target, the counters of the
// map. Put together once a tick of the TAB on screen.
namespace GameScr {
void updateInfoBlock();
void endServerTimer();  // the map it was for is left
bool touchNotices();    // true: a line about new messages was tapped
}  // namespace GameScr
