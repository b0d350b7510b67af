#pragma once
// The zones of this map, and changing to another zone. Of the current account.
#include "base/array.h"
#include "base/ref.h"

class Item;

namespace GameScr {
struct Zone {
  int players = 0, parties = 0;
};
const Array<Zone>& getZones();  // as last received
bool getIsZonePanel();
void openZonePanel();

// To change the zone, the character must stand near the zone keeper or use a scroll. In the second case, pass that
// scroll to requestZoneList().
void goToSelectedZone();
void requestZoneList(const Ref<Item>& scroll = nullptr);
Ref<Item> getZoneScroll();  // the scroll with which the player has opened the list, or null

// Called when the player has chosen another zone. auto/steps/home.cpp sets this function.
inline void (*onZoneChosen)(int zone) = nullptr;

// For automatic play: requests the list, but doesn't show it.
void requestZonesInBackground();
bool areZonesAwaited();                // true: the list hasn't come since requestZonesInBackground()
constexpr int longestZoneWait = 5000;  // ms; a list that comes later is shown, unless a panel is open
}  // namespace GameScr
