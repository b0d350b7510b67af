#pragma once
// The zones of the map the running TAB's character is in, to change to another one.
#include "base/array.h"

namespace GameScr {
struct Zone {
  int players = 0, parties = 0;
};
const Array<Zone>& getZones();

void openZoneListWith(int bagSlot);  // a scroll that lets its owner change from anywhere
int getZoneScroll();                 // its slot while that list is open, else -1
}  // namespace GameScr
