#pragma once
// The shops that sell goods, one open at a time in the running TAB. Most show the player's bag on their other side; the
// store has four kinds of goods in place of it.
#include <string>

#include "base/value.h"
#include "game/goods/goods_state.h"

namespace GameScr {
struct Shop {
  int type;  // of its goods, see shopItems
  bool (*isOpen)();
  const Array<std::string>* titles;
};
const Shop* openedShop();  // null: none, or a service that sells nothing

// Several shops in one panel: 1 medicine and food, 2 clothes for the own gender, 3 equipment. Others: nothing happens.
void openStore();
void openShopGroup(int group, int index);
int countShopsInGroup(int group);

// What the commands of a shop do with an item.
void openBuyMenu(const Value& item);
void openSellMenu(const Value& item);
void askSellCount(const Value& item);
void sell(const Ref<Item>& item, int count);  // while it lies in its slot of the bag
}  // namespace GameScr
