#pragma once
// Values that the player has typed in chat ("s12", "n100") and that replace those of the server: how fast the player's
// characters run, and how far their attacks reach. 0: the value of the server counts.
#include "tabs/tab.h"

namespace TypedValues {
inline int runSpeed = 8;  // of all accounts, in pixels a tick

#define TYPED_RANGES(ROW)                   \
  ROW(int, getRangeX, setRangeX, rangeX, 0) \
  ROW(int, getRangeY, setRangeY, rangeY, 0)
TYPED_RANGES(TAB_DECLARE)
}  // namespace TypedValues
