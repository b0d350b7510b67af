#pragma once
// The shops that sell items. Only one is open at a time in an account. Most show the player's bag as their second side;
// the store has four sides with goods instead.
#include <string>
#include <string_view>
#include <vector>

#include "base/array.h"
#include "base/value.h"

class Item;

namespace GameScr {
struct Shop {
  int type;                          // its number, see openShop
  const Array<std::string>* titles;  // one for each side; if there are two, the second is the bag
  int side = -1;                     // which side of the store it is; -1: it isn't part of the store
  int goodsOf = 0;                   // number of the shop whose goods it sells; 0: its own
  bool isStill = false;              // its items are painted without animation
  int goods() const { return goodsOf ? goodsOf : type; }
};
const Shop* findShop(int type);  // null: none has that number
const Shop* openedShop();        // null: no shop is open

// Groups of shops that share a panel, with a tab for each shop. Another group or index is ignored.
enum ShopGroup { NoGroup, Supplies, Clothes, Equipment };
void openShopGroup(int group, int index);
std::vector<std::string_view> shopGroupTabs();  // the tabs of the open group: its shops, then the bag
int shownGroupTab();
void showGroupTab(int tab);
void openStore();
void openStores();  // a menu: the store and the groups

// Commands for the items in a shop and in the bag.
constexpr int maxQuantity = 32767;  // the largest number in a request
void openBuyMenu(const Value& item);
void openSellMenu(const Value& item);
void askSellCount(const Value& item);
std::string goodsText(const Item& item, int count);  // "Hộp quà x1.200", "Kiếm sắt +8"
void askToSell(const Ref<Item>& item, int wanted);
void sell(const Ref<Item>& item, int count);  // sells nothing if the item has left its slot
// Sells at once, because the player has already made two choices. Asks first for an upgraded item, because its upgrades
// can't be bought again.
void sellChosen(const Ref<Item>& item, int count);
}  // namespace GameScr
