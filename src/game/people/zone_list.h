#pragma once
// The zones of the map the running TAB's character is in, to change to another one.
#include "base/array.h"

namespace GameScr {
struct Zone {
  int players = 0, parties = 0;
};
const Array<Zone>& getZones();

// At the keeper of the zones; or anywhere with a scroll, by its bag slot.
void goToSelectedZone();
void requestZoneList(int scroll = -1);
int getZoneScroll();  // that of the list that is open, else -1
}  // namespace GameScr
