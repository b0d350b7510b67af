#pragma once
// The zones of the map the running TAB's character is in, to change to another one.
#include "base/array.h"

namespace GameScr {
struct Zone {
  int players = 0, parties = 0;
};
const Array<Zone>& getZones();
}  // namespace GameScr
