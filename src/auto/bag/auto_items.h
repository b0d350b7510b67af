#pragma once
// The items that the player of the current account has marked to be used automatically. A mark counts for all items of
// the same kind. auto_sell.h keeps the marks to sell and to drop.
#include <functional>

#include "base/MyVector.h"

class Item;

namespace GameScr {
// Templates of the items marked to be used. They have priority over the list in the settings.
MyVector<int>& getMarkedToUse();

// Calls `begin`, which marks the item. If it is equipment, asks the player first: wearing an item locks it for good,
// and items of the same kind that are picked up later will be put on, too.
void askToUseAlways(const Ref<Item>& item, std::function<void()> begin);
}  // namespace GameScr
