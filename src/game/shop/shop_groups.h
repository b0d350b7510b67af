#pragma once
// Opens the store, and groups of shops that share a panel with a tab for each shop. For the current account.
#include <string_view>
#include <vector>

namespace GameScr {
enum ShopGroup { NoGroup, Supplies, Clothes, Equipment };
void openShopGroup(int group, int index);       // ignored if there is no such group or shop
std::vector<std::string_view> shopGroupTabs();  // the tabs of the open group: its shops, then the bag
int shownGroupTab();
void showGroupTab(int tab);
void openStore();
void openStoreMenu();  // a menu: the store and the groups
}  // namespace GameScr
