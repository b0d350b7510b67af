#include "game/shop/shop.h"

#include <algorithm>

#include "game/GameScr.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "net/Service.h"
#include "platform/mResources.h"
#include "ui/Scroll.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
using namespace GameScr;
namespace r = mResources;

constexpr int storeSides[] = {14, 15, 32, 34}, fashionAlone = 52;
constexpr int smallestGrid = 30;

// The store is there once for each of its sides.
const Shop shops[] = {
    {14, getIsStorePanel, &r::storeTabs, nullptr},
    {15, getIsStorePanel, &r::storeTabs, nullptr},
    {32, getIsStorePanel, &r::storeTabs, nullptr},
    {34, getIsStorePanel, &r::storeTabs, nullptr},
    {35, getIsTreasurePanel, &r::treasureTabs, nullptr},
    {20, getIsHatShop1Panel, &r::clothesShopTabs, &r::hatShopTabs},
    {21, getIsHatShop2Panel, &r::clothesShopTabs, &r::hatShopTabs},
    {22, getIsShirtShop1Panel, &r::clothesShopTabs, &r::shirtShopTabs},
    {23, getIsShirtShop2Panel, &r::clothesShopTabs, &r::shirtShopTabs},
    {24, getIsGlovesShop1Panel, &r::clothesShopTabs, &r::glovesShopTabs},
    {25, getIsGlovesShop2Panel, &r::clothesShopTabs, &r::glovesShopTabs},
    {26, getIsPantsShop1Panel, &r::clothesShopTabs, &r::pantsShopTabs},
    {27, getIsPantsShop2Panel, &r::pantsShopTabs, &r::pantsShopTabs},
    {28, getIsShoesShop1Panel, &r::clothesShopTabs, &r::shoesShopTabs},
    {29, getIsShoesShop2Panel, &r::clothesShopTabs, &r::shoesShopTabs},
    {16, getIsNecklaceShopPanel, &r::necklaceShopTabs, &r::necklaceShopTabs},
    {17, getIsRingShopPanel, &r::ringShopTabs, &r::ringShopTabs},
    {18, getIsJadeShopPanel, &r::jadeShopTabs, &r::jadeShopTabs},
    {19, getIsAmuletShopPanel, &r::amuletShopTabs, &r::amuletShopTabs},
    {2, getIsWeaponShopPanel, &r::weaponShopTabs, &r::weaponShopTabs},
    {6, getIsMedicineShopPanel, &r::medicineShopTabs, &r::medicineShopTabs},
    {7, getIsMedicineLockedShopPanel, &r::medicineShopTabs, &r::medicineShopTabs},
    {8, getIsFoodShopPanel, &r::foodShopTabs, &r::foodShopTabs},
    {9, getIsFoodLockedShopPanel, &r::foodShopTabs, &r::foodShopTabs},
};

int storeGoods() {
  const int side = getPanelTab();
  return side == fashionAlone ? 32 : storeSides[std::clamp(side, 0, 3)];
}

Ref<Item> itemAt(const Items& items, int cell) { return cell >= 0 && cell < items.size() ? items[cell] : nullptr; }
}  // namespace

namespace GameScr {
const Shop* openedShop() {
  for (auto& shop : shops)
    if (shop.isOpen() && (!getIsStorePanel() || shop.type == storeGoods())) return &shop;
  return nullptr;
}

bool isBagSide() {
  const auto shop = openedShop();
  return shop && shop->bagTitles && getPanelTab() == 1;
}

// Goods lie in the cell that their own number names.
Ref<Item> selectedGoods() {
  const auto shop = openedShop();
  const int cell = getItemSelect();
  if (!shop || cell < 0) return nullptr;
  if (isBagSide()) return itemAt(Char::ownChar()->bag, cell);
  for (auto& item : shopItems(shop->type))
    if (item && item->index == cell) return item;
  return nullptr;
}

int countShopCells() {
  const auto shop = openedShop();
  if (!shop) return 0;
  const int columns = getGridColumns(),
            count = isBagSide() ? Char::ownChar()->bag.size() : shopItems(shop->type).size();
  return std::max(smallestGrid, (count + columns - 1) / columns * columns);
}

void showShopSide(int side) {
  const auto shop = openedShop();
  if (!shop || getPanelTab() == fashionAlone) return;
  const int sides = getIsStorePanel() ? int(std::size(storeSides)) : shop->bagTitles ? 2 : 1;
  setPanelTab((side + sides) % sides);
  setPanelFocus(0);
  setItemSelect(0);
  setListSelect(-1);
  setIsItemInfoOpen(false);
  getPanelScroll().clear();
  getDetailScroll().clear();
  updateItemCommands();
  const auto shown = openedShop();
  if (getIsStorePanel() || (!isBagSide() && shopItems(shown->type).empty())) Service::GetCurrent()->openUI(shown->type);
}

void selectShopCell(int cell) {
  setPanelFocus(1);
  setItemSelect(cell);
  setIsItemInfoOpen(false);
  updateItemCommands();
}
}  // namespace GameScr
