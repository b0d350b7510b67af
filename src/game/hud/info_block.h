#pragma once
// The lines below the tracker: effects on the character, new messages, the target, counters of the map. They are made
// once a tick for the shown account.
#include <array>

namespace GameScr {
// The places of the two lines about new messages. -1: the line isn't shown.
inline std::array<int, 2> noticeRowX{-1, -1}, noticeRowY{-1, -1};

void updateInfoBlock();
void endServerTimer();  // call it when the character leaves the map that the timer was for
bool touchNotices();    // true: a line about new messages was tapped
}  // namespace GameScr
