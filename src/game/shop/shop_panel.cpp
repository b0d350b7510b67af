#include "game/item_cells.h"
#include "game/item_info.h"
#include "game/panel_paint.h"
#include "game/panel_state.h"
#include "game/shop/shop.h"

namespace {
using namespace GameScr;
constexpr int fashionAlone = 52;

void paintSide(mGraphics& g) {
  const auto shop = openedShop();
  if (isBagSide()) return paintBagTab(g, *shop->bagTitles);
  const auto& goods = shopItems(shop->type);
  if (getIsStorePanel() && getPanelTab() == fashionAlone) return paintFashionShopTab(g, goods);
  paintItemGridTab(g, *shop->titles, goods);
}

void paint(mGraphics& g) {
  paintSide(g);
  paintItemInfo(g);
}

const PanelPaint rows{{"shop", [] { return openedShop() != nullptr; }, paint}};
}  // namespace
