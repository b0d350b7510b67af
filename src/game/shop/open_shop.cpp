// The tables of all shops and services, with their numbers. A shop needs only its row here; a service also has a panel
// of its own.
#include "game/shop/open_shop.h"

#include <algorithm>

#include "game/goods/flip_cards.h"
#include "game/goods/stall_panel.h"
#include "game/panel/panel_frame.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/panel/pinned_panel.h"
#include "game/panel/soft_keys.h"
#include "game/screen/GameScr.h"
#include "game/workshop/staged_items.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"
#include "world/Char.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
namespace r = mResources;

const Array<std::string> onlineTitles{"Shop Online"};
const Shop shops[] = {{2, &r::weaponShopTabs},
                      {6, &r::medicineShopTabs},
                      {7, &r::medicineShopTabs},
                      {8, &r::foodShopTabs},
                      {ShopId::lockedFood, &r::foodShopTabs},
                      {ShopId::store, &r::storeTabs, 0},
                      {15, &r::storeTabs, 1},
                      {16, &r::necklaceShopTabs},
                      {17, &r::ringShopTabs},
                      {18, &r::jadeShopTabs},
                      {19, &r::amuletShopTabs},
                      {20, &r::clothesShopTabs},
                      {21, &r::clothesShopTabs},
                      {22, &r::clothesShopTabs},
                      {23, &r::clothesShopTabs},
                      {24, &r::clothesShopTabs},
                      {25, &r::clothesShopTabs},
                      {26, &r::clothesShopTabs},
                      {27, &r::pantsShopTabs},
                      {28, &r::clothesShopTabs},
                      {29, &r::clothesShopTabs},
                      {32, &r::storeTabs, 2},
                      {34, &r::storeTabs, 3},
                      {35, &r::treasureTabs},
                      {.type = 52, .titles = &onlineTitles, .goodsOf = 32, .isStill = true}};

struct Slots {
  void (*set)(Items) = nullptr;
  int count = 0;
};
constexpr Slots upgrade{setUpgradeSlots, 18}, refine{setStoneRefineSlots, 24}, process{setProcessSlots, 24};

void showChest() {
  forgetPinnedPanel();
  if (Char::ownChar()->box.empty()) Service::GetCurrent()->openUI(ShopId::chest);
}
void showSettings() {
  forgetPinnedPanel();
  setPanelFocus(1);
  setListSelect(0);
  setPopupSize(std::clamp(GameCanvas::width - 12, 126, 620), std::clamp(GameCanvas::height - 12, 160, 330));
}
void showCards() {
  setFlipCardItems({});
  setPanelFocus(1);
}
void showMarket() { setPopupSize(390, 250); }

constexpr int gridWidth = 175;                       // only the grid; setPopupSize() adds room for the details
constexpr int low = 200, high = 212, highest = 216;  // panel heights; notes below the cells need more room
struct ServiceRow {
  int type;
  void (*setOpen)(bool);
  int height = low;
  Slots slots = {};
  void (*show)() = nullptr;  // what else to do when the panel opens
};
constexpr ServiceRow services[] = {
    {ShopId::chest, setIsItemBoxPanel, low, {}, showChest},
    {ShopId::upgrade, setIsUpgradePanel, high, upgrade},
    {11, setIsStoneRefinePanel, high, refine, [] { setIsStoneRefineXuOnly(true); }},
    {12, setIsStoneRefinePanel, high, refine},
    {13, setIsSplitStonePanel, high, process},
    {ShopId::carefulUpgrade, setIsUpgradePanel, high, upgrade, [] { setIsUpgradeWithGold(true); }},
    {33, setIsTransformPanel, high, {setTransformSlots, 3}},
    {36, setIsStallPanel, low, {}, clearStallPrice},
    {ShopId::market, setIsShinwaMarketPanel, low, {}, showMarket},
    {ShopId::flipCards, setIsFlipCardPanel, low, {}, showCards},
    {ShopId::settings, setIsSettingsPanel, low, {}, showSettings},
    {43, setIsEssenceRefinePanel, high, refine},
    {44, setIsEnhancePanel, highest, process},
    {45, setIsTransferPanel, high, process},
    {46, setIsGemRefinePanel, high, process},
    {47, setIsGemSocketPanel, high, upgrade},
    {48, setIsDeliverItemsPanel, high, {setProcessSlots, 18}},
    {49, setIsGemCutPanel, high},
    {50, setIsGemRemovePanel, high}};

struct State {
  int shop = 0;
};

void open(const Shop& shop) {
  setIsShopPanel(true);
  tab<State>().shop = shop.type;
  const bool isStore = shop.side >= 0;
  if (isStore) setPanelTab(shop.side);
  isStore ? setPopupSize(390, 220) : setPopupSize(gridWidth, low);
  Service::GetCurrent()->openUI(shop.goods());  // requests the goods; the known ones may be out of date
}

void open(const ServiceRow& service) {
  service.setOpen(true);
  if (service.slots.set) service.slots.set(Items(service.slots.count));
  setPopupSize(gridWidth, service.height);
  if (service.show) service.show();
}
}  // namespace

namespace GameScr {
const Shop* findShop(int type) {
  const auto shop = std::ranges::find(shops, type, &Shop::type);
  return shop == std::end(shops) ? nullptr : shop;
}

const Shop* openedShop() {
  const auto shop = getIsShopPanel() ? findShop(tab<State>().shop) : nullptr;
  return shop && shop->side >= 0 ? std::ranges::find(shops, getPanelTab(), &Shop::side) : shop;
}

void openShop(int type) {
  const int lastTab = getPanelTab();
  closeAllPanels();
  instance()->right = closeKey();
  if (const auto shop = findShop(type)) open(*shop);
  if (const auto service = std::ranges::find(services, type, &ServiceRow::type); service != std::end(services))
    open(*service);
  if (type == ShopId::market) setPanelTab(lastTab);  // the category, which closeAllPanels() has reset
  updateSoftKeys();
}
}  // namespace GameScr
