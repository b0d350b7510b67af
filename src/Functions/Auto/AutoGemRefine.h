#pragma once
// Refines gems by itself. While it waits for a result, the player's own refine requests are held back.
#include "app/tab.h"

#define GEM_REFINE_STATE(ROW) ROW(bool, IsWaitingResult, setWaitingResult, waitingResult, false)

namespace AutoGemRefine {
GEM_REFINE_STATE(TAB_DECLARE)
}
