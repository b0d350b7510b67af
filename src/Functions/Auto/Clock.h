#pragma once
// Answers of the server that an AutoPlan waits for, with a limit in milliseconds. Whether it came in time is the
// result:
//   if (!co_await Clock::Wait(9, 5000)) co_return;
#include "base/routine.h"

namespace Clock {
::Wait Wait(int shopType, int limitMs);  // its list; 4 is the storage box
::Wait WaitItemArrival(int limitMs);     // something more is in the bag than now
}  // namespace Clock
