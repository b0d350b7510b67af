#pragma once
// The menu for an item of the open shop: buy one, or a number that the player types.
#include "base/value.h"

class Item;

namespace GameScr {
void openBuyMenu(const Value& item);
Ref<Item> getOrderedItem();  // the item of the shop that the player has ordered last
}  // namespace GameScr
