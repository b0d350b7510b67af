#pragma once
// Sells items of the current account's bag, in a shop or from the item's menu in the character panel.
#include <string>

#include "base/value.h"

class Item;

namespace GameScr {
constexpr int maxQuantity = 32767;  // the largest quantity in a request to buy or sell

void openSellMenu(const Value& item);  // the menu of the soft key "sell" for a stack
void askSellCount(const Value& item);
void confirmSale(const Ref<Item>& item, int wanted);
void sell(const Ref<Item>& item, int count);  // sells nothing if the slot no longer has that many of the item
// Sells one of the item or its whole stack at once. Asks first only if the item is upgraded, because its upgrades can't
// be bought again.
void sellOrAsk(const Ref<Item>& item, int count);

std::string goodsText(const Item& item, int count);  // "Hộp quà x1.200", "Kiếm sắt +8"
}  // namespace GameScr
