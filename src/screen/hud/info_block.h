#pragma once
// The lines below the tracker, such as the effects on the character, new messages and the target. They are made once a
// tick for the shown account.
#include <array>

namespace GameScr {
// The places of the lines about new messages: 0 private, 1 party and clan. -1: the line isn't shown.
inline std::array<int, 2> noticeRowX{-1, -1}, noticeRowY{-1, -1};

void updateInfoBlock();
void endServerTimer();  // call it when the character leaves the map: the server's countdown was for that map
bool touchNotices();    // true: a line about new messages was tapped
}  // namespace GameScr
