// The panel of the open shop: shows the goods in a grid, to buy them, and the bag, to sell from it.
#include "game/character/bag_commands.h"
#include "game/items/item_cells.h"
#include "game/panel/panel_frame.h"
#include "game/panel/panel_state.h"
#include "game/panel/service_panel.h"
#include "game/shop/buying.h"
#include "game/shop/open_shop.h"
#include "game/shop/selling.h"
#include "game/shop/shop_goods.h"
#include "game/shop/shop_groups.h"
#include "platform/Sound.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "world/Item.h"

namespace {
using namespace GameScr;

// Puts each item into the cell with its index.
std::vector<ServicePanel::Block> goodsByCell() {
  // Grows with the highest index seen, since the list may be in another order. If 3 cells exist
  // and an item has index 7, the array becomes 8 cells, the 3 are copied and the gap stays empty.
  // Null items and negative indexes are skipped; of two items with the same index, the later one
  // stays.
  Items cells;
  for (auto& item : shopItems(openedShop()->type)) {
    if (!item || item->index < 0) continue;
    if (item->index >= cells.size()) {
      Items more(item->index + 1);
      std::ranges::copy(cells, more.begin());
      cells = more;
    }
    cells[item->index] = item;
  }
  return {{.columns = getGridColumns(), .items = cells, .isScrolled = true}};
}

Ref<Command> buyKey(const Ref<Item>& item) {
  return item ? make<Command>(mResources::buy, openBuyMenu, item) : nullptr;
}

Ref<Command> sellKey(const Ref<Item>& item) {
  // An empty cell of the bag has nothing to sell, so its key sorts the bag instead.
  if (!item) return make<Command>(mResources::sort, sortBag);
  return make<Command>(mResources::sell, item->quantity > 1 ? Action(openSellMenu) : askSellCount, item);
}

// Returns true if it has used the input. Outside a group it takes nothing, so keys and taps remain
// for others.
bool chooseGroupTab() {
  if (shopSubTabGroup() == 0) return false;
  const int shown = shownGroupTab(), count = int(shopGroupTabs().size());
  const bool isTapped = titleStrip().isTapped();
  // The direction keys are taken only while the title has the focus; otherwise they would be lost
  // to the grid. Both together cancel out to 0.
  const int step = getPanelFocus() == 0 ? int(keys::takeRight()) - int(keys::takeLeft()) : 0;
  // Keys wrap around, and adding count keeps the remainder from going negative: with 5 tabs, left
  // from tab 0 gives (0 - 1 + 5) % 5 = 4, the bag. A tap may give -1 if it hits no tab.
  const int tab = isTapped ? tappedPanelTab(count) : (shown + step + count) % count;
  if (isTapped) GameCanvas::clearPointer();
  // A tap beside the tabs or on the shown one is still used up, while a tick without input returns
  // false.
  if (tab < 0 || tab == shown) return isTapped;
  Sound::click();
  showGroupTab(tab);
  return true;
}

void askForGoods() {
  const auto& shop = *openedShop();
  const bool isStore = shop.side >= 0;
  // A side of the store asks for its list each time. Another shop asks only while its list is
  // empty, and not from its bag side. The request names goods(), which may be another shop's
  // number; shopItems keeps its lists under that same number.
  if (isStore || (!isBagSide() && shopItems(shop.type).empty())) Service::GetCurrent()->openUI(shop.goods());
}

void paint(mGraphics& g) {
  const auto& shop = *openedShop();
  paintGoodsTab(g, *shop.titles, shopItems(shop.type), !shop.isStill);
}

// The functions for titles, cells, painting and sides use openedShop() without a null test, so
// they may run only while isOpen is true.
const ServicePanel rows{{.tag = "shop",
                         .isOpen = [] { return openedShop() != nullptr; },
                         .titles = [] { return openedShop()->titles; },
                         .blocks = goodsByCell,
                         .key = buyKey,
                         .bagKey = sellKey,
                         .paint = paint,
                         .handle = chooseGroupTab,
                         .onSide = askForGoods}};
}  // namespace
