#pragma once
// The menu for an item of the open shop: buy one, or a number that the player types.
#include "base/value.h"

class Item;

namespace GameScr {
void openBuyMenu(const Value& item);
// Called when the player has ordered an item of the shop. auto/bag/auto_sell.cpp sets this function.
inline void (*onItemOrdered)(const Ref<Item>& item) = nullptr;
}  // namespace GameScr
