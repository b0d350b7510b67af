#pragma once
// Commands in the menu of an item of the current account's bag: mark it to be used, sold or dropped automatically, or
// add attributes to it with transfer crystals. A mark counts for all items of the same kind. auto_sell.h keeps the
// marks to sell and to drop.
#include <functional>

#include "base/MyVector.h"
#include "base/value.h"

class Item;

namespace GameScr {
// Templates of the items marked to be used. They have priority over the list in the settings.
MyVector<int>& getMarkedToUse();

// Calls `begin`, which marks the item. If it is equipment, asks the player first: wearing an item locks it for good,
// and items of the same kind that are picked up later will be put on, too.
void askToUseAlways(const Ref<Item>& item, std::function<void()> begin);

// The commands; their parameter is the item.
void toggleUse(const Value& item);
template <bool toSell>
void toggleMark(const Value& item);    // toSell false: marks the item to be dropped
void transferOnce(const Value& item);  // does the same as the transfer panel, with the crystals in the bag
}  // namespace GameScr
