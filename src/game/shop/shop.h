#pragma once
// The shops that sell goods, one open at a time in the running TAB. Most show the player's bag on their other side; the
// store has four kinds of goods in place of it.
#include <span>
#include <string>
#include <string_view>

#include "base/value.h"
#include "game/goods/goods_state.h"

namespace GameScr {
struct Shop {
  int type;                          // its number, see openShop
  const Array<std::string>* titles;  // of its sides; the second of two is the bag
  int side = -1;                     // of the store, which has several shops
  int goodsOf = 0;                   // the shop whose goods it has, 0: its own
  bool isStill = false;              // its goods don't move
  int goods() const { return goodsOf ? goodsOf : type; }
};
const Shop* findShop(int type);  // null: none has that number
const Shop* openedShop();        // null: none, or a service that sells nothing

// Shops side by side in one panel. Others than these: nothing happens.
enum ShopGroup { NoGroup, Supplies, Clothes, Equipment };
struct GroupedShop {
  int type;  // of clothes that for men, the next one is for women
  std::string_view tab;
};
std::span<const GroupedShop> shopsInGroup(int group);
void openShopGroup(int group, int index);
void openStore();

// What the commands of a shop do with an item.
void openBuyMenu(const Value& item);
void openSellMenu(const Value& item);
void askSellCount(const Value& item);
void sell(const Ref<Item>& item, int count);  // while it lies in its slot of the bag
}  // namespace GameScr
