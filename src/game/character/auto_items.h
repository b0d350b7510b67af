#pragma once
// Items of the bag that the player marks in their menu: to be used, sold or dropped automatically. A mark counts for
// all items of the same kind. For the current account. AutoLoot.h keeps the marks to sell and to drop.
#include <functional>

#include "base/MyVector.h"
#include "base/value.h"

class Item;

namespace GameScr {
MyVector<int>& getMarkedToUse();  // item templates; they are used before those in the settings

// Calls `begin`, which marks the item. If it is equipment, asks the player first: wearing an item locks it for good,
// and items of the same kind that are picked up later will be put on, too.
void askToUseAlways(const Ref<Item>& item, std::function<void()> begin);

// Commands in the menu of an item.
void toggleUse(const Value& item);
template <bool toSell>
void toggleMark(const Value& item);    // to sell or to drop
void transferOnce(const Value& item);  // does the work of the transfer panel, with crystals of the bag
}  // namespace GameScr
