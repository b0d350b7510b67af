// The table of all shops, and their panel: it shows the goods in a grid, to buy them, and the bag, to sell from it.
#include "game/shop/open_shop.h"

#include <algorithm>
#include <map>

#include "game/character/bag_commands.h"
#include "game/shop/buying.h"
#include "game/shop/selling.h"
#include "game/shop/shop_goods.h"
#include "game/shop/shop_groups.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/items/item_cells.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/service_panel.h"
#include "panel/soft_keys.h"
#include "platform/Sound.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
namespace r = mResources;

const Array<std::string> onlineTitles{"Shop Online"};
// The rows with a side make up the store. Sides must be unique and run from 0 without gaps,
// because openedShop() finds the row by the number of the panel's tab. Shop 52 requests its goods
// under the number 32, by way of goods().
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

// Holds only the number; openedShop() looks up the row. The initial 0 matches no shop.
struct State {
  int shop = 0;
};

// The map is created at the first call. PanelNumber objects in other files register while the
// program starts, in no fixed order between files, so a plain global might not exist yet.
auto& panelsByNumber() {
  static std::map<int, void (*)()> all;
  return all;
}

// ---- The panel
// Puts each item into the cell with its index.
std::vector<ServicePanel::Block> goodsByCell() {
  Items cells;
  for (auto& item : shopItems(openedShop()->type)) {
    // Entries without an item and those with a negative index have no cell.
    if (!item || item->index < 0) continue;
    // Grows the grid just far enough for this index. Items with the indexes 0 and 3 give four
    // cells, and those in between stay empty.
    if (item->index >= cells.size()) {
      Items larger(item->index + 1);
      std::ranges::copy(cells, larger.begin());
      cells = larger;
    }
    cells[item->index] = item;
  }
  return {{.columns = getGridColumns(), .items = cells, .isScrolled = true}};
}

// An empty cell gets no key.
Ref<Command> buyKey(const Ref<Item>& item) { return item ? make<Command>(r::buy, openBuyMenu, item) : nullptr; }

// An empty cell offers to sort the bag. A stack opens the menu with one, many or all; a single
// item goes to askSellCount(), which asks for confirmation without asking for a number.
Ref<Command> sellKey(const Ref<Item>& item) {
  if (!item) return make<Command>(r::sort, sortBag);
  return make<Command>(r::sell, item->quantity > 1 ? Action(openSellMenu) : askSellCount, item);
}

// False means that the shop has no groups and nothing was painted. chooseGroupTab() makes the same
// check, so painting and input agree.
bool paintGroupTabs(mGraphics& g) {
  if (shopSubTabGroup() == 0) return false;
  paintPanelTabs(g, shopGroupTabs(), shownGroupTab());
  return true;
}

bool chooseGroupTab() {
  if (shopSubTabGroup() == 0) return false;
  const int shown = shownGroupTab(), count = int(shopGroupTabs().size());
  const bool isTapped = titleStrip().isTapped();
  // Right gives 1, left gives -1, both or none give 0. The keys are only taken while the focus is
  // 0; otherwise they are left for others.
  const int step = getPanelFocus() == 0 ? int(keys::takeRight()) - int(keys::takeLeft()) : 0;
  // Adding count keeps the result from going below 0, so the tabs wrap around: left from tab 0 of
  // 4 gives (0 - 1 + 4) % 4 = 3. A shop with groups must therefore have at least one tab.
  const int tab = isTapped ? tappedPanelTab(count) : (shown + step + count) % count;
  if (isTapped) GameCanvas::clearPointer();
  // A tap on the strip counts as handled even if it hits no tab or the one that is already shown.
  if (tab < 0 || tab == shown) return isTapped;
  Sound::click();
  showGroupTab(tab);
  return true;
}

// Each side of the store is a shop of its own, so its goods are requested at every change. Another
// shop asks only when its goods are shown and none are there yet.
void askForGoods() {
  const auto& shop = *openedShop();
  const bool isStore = shop.side >= 0;
  if (isStore || (!isBagSide() && shopItems(shop.type).empty())) Service::GetCurrent()->openUI(shop.goods());
}

void paint(mGraphics& g) {
  const auto& shop = *openedShop();
  paintGoodsTab(g, *shop.titles, shopItems(shop.type), !shop.isStill);
}

// These functions call openedShop() each time they need the shop, so one panel serves all rows of
// the table. Several of them use the result without a check and need the panel to be open.
const ServicePanel shopPanel{{.tag = "shop",
                              .height = 200,
                              .titles = [] { return openedShop()->titles; },
                              .paintTabs = paintGroupTabs,
                              .blocks = goodsByCell,
                              .key = buyKey,
                              .bagKey = sellKey,
                              .paint = paint,
                              .handle = chooseGroupTab,
                              .sideChanged = askForGoods}};

// The panel opens first, then gets its shop. For the store, the tab must be set as well, since
// openedShop() goes by the tab there: shop 15 selects side 1.
void open(const Shop& shop) {
  shopPanel.open();
  tab<State>().shop = shop.type;
  if (shop.side >= 0) setPanelTab(shop.side), setPopupSize(390, 220);
  Service::GetCurrent()->openUI(shop.goods());  // requests the goods; the known ones may be out of date
}
}  // namespace

// If a number is registered twice, the first function stays.
PanelNumber::PanelNumber(int number, void (*open)()) { panelsByNumber().emplace(number, open); }

namespace GameScr {
const Shop* findShop(int type) {
  const auto shop = std::ranges::find(shops, type, &Shop::type);
  return shop == std::end(shops) ? nullptr : shop;
}

// The stored number tells which shop was opened, but inside the store the player may have changed
// the side since. With tab 2 the result is shop 32, whichever side was opened first. The tab must
// be one of the sides in the table.
const Shop* openedShop() {
  const auto shop = shopPanel.isOpen() ? findShop(tab<State>().shop) : nullptr;
  return shop && shop->side >= 0 ? std::ranges::find(shops, getPanelTab(), &Shop::side) : shop;
}

// The table of shops comes before the registered panels if both know the number. An unknown number
// closes all panels. The soft keys are updated in each case, as the panel may have changed.
void openShop(int type) {
  if (const auto shop = findShop(type)) open(*shop);
  else if (const auto number = panelsByNumber().find(type); number != panelsByNumber().end()) number->second();
  else closeAllPanels();
  updateSoftKeys();
}
}  // namespace GameScr
