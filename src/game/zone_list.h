#pragma once
// The zones of the map the running TAB's character is in, to change to another one.
#include "app/tab.h"
#include "base/array.h"

namespace GameScr {
struct Zone {
  int players = 0, parties = 0;
};
const Array<Zone>& getZones();

// The item in the bag that takes the character there, -1: none. Closing the panels forgets it.
#define ZONE_STATE(ROW) ROW(int, getZoneItemSlot, setZoneItemSlot, itemSlot, -1)
ZONE_STATE(TAB_DECLARE)
}  // namespace GameScr
