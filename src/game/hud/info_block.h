#pragma once
// The lines below the tracker: effects on the character, new messages, the target, counters of the map. They are made
// once a tick for the shown account.
namespace GameScr {
void updateInfoBlock();
void endServerTimer();  // call it when the character leaves the map that the timer was for
bool touchNotices();    // true: a line about new messages was tapped
}  // namespace GameScr
