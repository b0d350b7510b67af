#pragma once
// The zones of the map the running TAB's character is in, to change to another one.
#include "base/array.h"
#include "base/ref.h"

class Item;

namespace GameScr {
struct Zone {
  int players = 0, parties = 0;
};
const Array<Zone>& getZones();

// At the keeper of the zones; or anywhere with a scroll.
void goToSelectedZone();
void requestZoneList(const Ref<Item>& scroll = nullptr);
Ref<Item> getZoneScroll();  // that of the list that is open
}  // namespace GameScr
