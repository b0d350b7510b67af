// Opens shops and services by their number. A shop whose goods are not known yet asks for them.
#include <algorithm>

#include "app/GameCanvas.h"
#include "game/goods/goods_state.h"
#include "game/goods/stall.h"
#include "game/panel/open_panels.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/panel/pinned_panel.h"
#include "game/panel/soft_keys.h"
#include "game/screen/GameScr.h"
#include "game/shop/open_shop.h"
#include "requests/Service.h"
#include "world/Char.h"

namespace {
using namespace GameScr;
constexpr int itemBox = 4, market = 37, flipCards = 38, settings = 40, fashionAlone = 52, enhancing = 44;
constexpr int gemCutting = 49, gemRemoval = 50;

struct Slots {
  void (*set)(Items) = nullptr;
  int count = 0;
};
constexpr Slots upgrade{setUpgradeSlots, 18}, refine{setStoneRefineSlots, 24}, process{setProcessSlots, 24};

struct Shop {
  int type;
  void (*setOpen)(bool);
  int goods = 0;  // the list that it sells
  int tabIndex = 0;
  Slots slots = {};
  void (*setVariant)(bool) = nullptr;
};
constexpr Shop shops[] = {
    {2, setIsWeaponShopPanel, 2},
    {itemBox, setIsItemBoxPanel},
    {6, setIsMedicineShopPanel, 6},
    {7, setIsMedicineLockedShopPanel, 7},
    {8, setIsFoodShopPanel, 8},
    {9, setIsFoodLockedShopPanel, 9},
    {10, setIsUpgradePanel, 0, 0, upgrade},
    {11, setIsStoneRefinePanel, 0, 0, refine, setIsStoneRefineXuOnly},
    {12, setIsStoneRefinePanel, 0, 0, refine},
    {13, setIsSplitStonePanel, 0, 0, process},
    {14, setIsStorePanel, 14},
    {15, setIsStorePanel, 15, 1},
    {16, setIsNecklaceShopPanel, 16},
    {17, setIsRingShopPanel, 17},
    {18, setIsJadeShopPanel, 18},
    {19, setIsAmuletShopPanel, 19},
    {20, setIsHatShop1Panel, 20},
    {21, setIsHatShop2Panel, 21},
    {22, setIsShirtShop1Panel, 22},
    {23, setIsShirtShop2Panel, 23},
    {24, setIsGlovesShop1Panel, 24},
    {25, setIsGlovesShop2Panel, 25},
    {26, setIsPantsShop1Panel, 26},
    {27, setIsPantsShop2Panel, 27},
    {28, setIsShoesShop1Panel, 28},
    {29, setIsShoesShop2Panel, 29},
    {31, setIsUpgradePanel, 0, 0, upgrade, setIsUpgradeWithGold},
    {32, setIsStorePanel, 32, 2},
    {33, setIsTransformPanel, 0, 0, {setTransformSlots, 3}},
    {34, setIsStorePanel, 34, 3},
    {35, setIsTreasurePanel, 35},
    {36, startStall},
    {market, setIsShinwaMarketPanel},
    {flipCards, setIsFlipCardPanel},
    {settings, setIsSettingsPanel},
    {43, setIsEssenceRefinePanel, 0, 0, refine},
    {enhancing, setIsEnhancePanel, 0, 0, process},
    {45, setIsTransferPanel, 0, 0, process},
    {46, setIsGemRefinePanel, 0, 0, process},
    {47, setIsGemSocketPanel, 0, 0, upgrade},
    {48, setIsDeliverItemsPanel, 0, 0, {setProcessSlots, 18}},
    {gemCutting, setIsGemCutPanel},
    {gemRemoval, setIsGemRemovePanel},
    {fashionAlone, setIsStorePanel, 32, fashionAlone},
};

void askForGoods(const Shop& shop) {
  const bool isMissing =
      shop.goods ? shopItems(shop.goods).empty() : shop.type == itemBox && Char::ownChar()->box.empty();
  if (isMissing) Service::GetCurrent()->openUI(shop.goods ? shop.goods : itemBox);
}

bool isWorkshop(int type) {
  const auto shop = std::ranges::find(shops, type, &Shop::type);
  return type == gemCutting || type == gemRemoval || (shop != std::end(shops) && shop->slots.set);
}

void size(int type) {
  if (type == settings)
    return setPopupSize(std::clamp(GameCanvas::width - 12, 126, 620), std::clamp(GameCanvas::height - 12, 160, 330));
  if (type == market) return setPopupSize(390, 250);
  if (type == enhancing) return setPopupSize(175, 216);  // it has the most to tell below its grid
  if (isWorkshop(type)) return setPopupSize(175, 212);   // the purse takes three lines
  const bool isWide = getIsStorePanel() && type != fashionAlone;
  setPopupSize(isWide ? 390 : 175, isWide ? 220 : 200);
}

void open(const Shop& shop) {
  shop.setOpen(true);
  if (shop.setVariant) shop.setVariant(true);
  if (shop.slots.set) shop.slots.set(Items(shop.slots.count));
  setPanelTab(shop.tabIndex);
  if (shop.type == itemBox || shop.type == settings) getPinnedSettings() = {};
  if (shop.type == flipCards) setFlipCardItems({});
  if (shop.type == flipCards || shop.type == settings) setPanelFocus(1);
  if (shop.type == settings) setListSelect(0);
  askForGoods(shop);
}
}  // namespace

namespace GameScr {
void openShop(int type) {
  const int lastTab = getPanelTab();
  closeAllPanels();
  instance()->right = closeKey();
  if (auto shop = std::ranges::find(shops, type, &Shop::type); shop != std::end(shops)) open(*shop);
  if (type == market) setPanelTab(lastTab), setItemSelect(-1);
  size(type);
  updateSoftKeys();
}
}  // namespace GameScr
