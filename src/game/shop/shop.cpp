/*
 * Tells which shop is open by asking the panel flags. openedShop walks a fixed table and calls the
 * flag function of each row until one answers true. The four store rows share one flag, so for
 * them the chosen panel side, turned into a shop number by storeGoods, decides which row matches.
 */
#include "game/shop/shop.h"

#include <algorithm>

#include "game/panel/panel_state.h"
#include "platform/mResources.h"

namespace {
using namespace GameScr;
namespace r = mResources;

// The position in storeSides is the panel tab, 0 to 3. fashionAlone is a tab number outside that
// range, so it has to be handled before the lookup.
constexpr int storeSides[] = {14, 15, 32, 34}, fashionAlone = 52;

// The store is there once for each of its sides.
const Shop shops[] = {
    {14, getIsStorePanel, &r::storeTabs},
    {15, getIsStorePanel, &r::storeTabs},
    {32, getIsStorePanel, &r::storeTabs},
    {34, getIsStorePanel, &r::storeTabs},
    {35, getIsTreasurePanel, &r::treasureTabs},
    {20, getIsHatShop1Panel, &r::clothesShopTabs},
    {21, getIsHatShop2Panel, &r::clothesShopTabs},
    {22, getIsShirtShop1Panel, &r::clothesShopTabs},
    {23, getIsShirtShop2Panel, &r::clothesShopTabs},
    {24, getIsGlovesShop1Panel, &r::clothesShopTabs},
    {25, getIsGlovesShop2Panel, &r::clothesShopTabs},
    {26, getIsPantsShop1Panel, &r::clothesShopTabs},
    {27, getIsPantsShop2Panel, &r::pantsShopTabs},
    {28, getIsShoesShop1Panel, &r::clothesShopTabs},
    {29, getIsShoesShop2Panel, &r::clothesShopTabs},
    {16, getIsNecklaceShopPanel, &r::necklaceShopTabs},
    {17, getIsRingShopPanel, &r::ringShopTabs},
    {18, getIsJadeShopPanel, &r::jadeShopTabs},
    {19, getIsAmuletShopPanel, &r::amuletShopTabs},
    {2, getIsWeaponShopPanel, &r::weaponShopTabs},
    {6, getIsMedicineShopPanel, &r::medicineShopTabs},
    {7, getIsMedicineLockedShopPanel, &r::medicineShopTabs},
    {8, getIsFoodShopPanel, &r::foodShopTabs},
    {9, getIsFoodLockedShopPanel, &r::foodShopTabs},
};

// Tab 1 gives 15 and tab 52 gives 32. The clamp keeps the index inside the array: -1 gives 14 and
// 7 gives 34.
int storeGoods() {
  const int side = getPanelTab();
  return side == fashionAlone ? 32 : storeSides[std::clamp(side, 0, 3)];
}

}  // namespace

namespace GameScr {
const Shop* openedShop() {
  // While the store's flag is set, a row must also have the number of the shown side; otherwise
  // the row for 14 would win on each side. The result points into the static table, so it stays
  // valid and nobody owns it.
  for (auto& shop : shops)
    if (shop.isOpen() && (!getIsStorePanel() || shop.type == storeGoods())) return &shop;
  return nullptr;
}
}  // namespace GameScr
