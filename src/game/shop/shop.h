#pragma once
// The shops that sell goods, one open at a time in the running TAB. Most show the player's bag on their other side; the
// store has four kinds of goods in place of it.
#include <string>
#include <string_view>
#include <vector>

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
void openShopGroup(int group, int index);
std::vector<std::string_view> shopGroupTabs();  // of the open group: its shops, and the bag as the last one
int shownGroupTab();
void showGroupTab(int tab);
void openStore();
void openStores();  // a menu: the store and the groups

// What the commands of a shop do with an item.
constexpr int mostAtOnce = 32767;  // the requests have room for no more
void openBuyMenu(const Value& item);
void openSellMenu(const Value& item);
void askSellCount(const Value& item);
std::string goodsText(const Item& item, int count);  // "Hộp quà x1.200", "Kiếm sắt +8"
void askToSell(const Ref<Item>& item, int wanted);
void sell(const Ref<Item>& item, int count);  // while it lies in its slot of the bag
// Two choices have led here. Only the work on an upgraded piece can't be bought again: that is asked about.
void sellChosen(const Ref<Item>& item, int count);
}  // namespace GameScr
