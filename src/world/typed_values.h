#pragma once
// The running speed of the player's characters, and the reach of their attacks. The player can type these values in
// chat ("s12", "n100"). They replace those of the server, unless they are 0.
#include "tabs/tab.h"

namespace TypedValues {
inline int runSpeed = 8;  // shared by all accounts; in pixels a tick

#define TYPED_RANGES(ROW)                   \
  ROW(int, getRangeX, setRangeX, rangeX, 0) \
  ROW(int, getRangeY, setRangeY, rangeY, 0)
TYPED_RANGES(TAB_DECLARE)
}  // namespace TypedValues
