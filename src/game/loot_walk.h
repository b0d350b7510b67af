#pragma once
// The walk to items on the ground that are out of reach. While it is busy, only its own steps move the character.
#include "app/tab.h"

namespace GameScr {
#define LOOT_WALK_STATE(ROW)                                  \
  ROW(bool, isHutPickActive, setHutPickActive, active, false) \
  ROW(bool, isHutPickStep, setHutPickStep, ownStep, false) /* the step now taken is its own */
LOOT_WALK_STATE(TAB_DECLARE)

void stepToAsHutPick(int x, int y);
}  // namespace GameScr
