#pragma once
// Tells the rest of the game which mode of automatic play runs for the current account. The mode is kept after a lost
// connection. auto/Handle.h starts and ends modes.
#include "tabs/tab.h"

class Auto;

namespace Handle {
#define AUTO_STATE(ROW) ROW(Ref<Auto>, GetCurrentAuto, SetCurrentAuto, current, {}) /* null: none */
AUTO_STATE(TAB_DECLARE)
}  // namespace Handle
