// Shops side by side in one panel with a row of tabs: medicine and food, clothes, equipment. And the store, which is
// one shop with four kinds of goods.
#include <algorithm>

#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/shop/open_shop.h"
#include "game/shop/shop.h"
#include "requests/Service.h"
#include "world/Char.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
constexpr GroupedShop supplies[] = {
    {6, "Dược phẩm (Xu)"}, {7, "Dược phẩm (Yên)"}, {8, "Thức ăn (Xu)"}, {ShopId::lockedFood, "Thức ăn (Yên)"}};
constexpr GroupedShop clothes[] = {{20, "Nón"}, {22, "Áo"}, {24, "Găng tay"}, {26, "Quần"}, {28, "Giày"}};
constexpr GroupedShop equipment[] = {{2, "Binh khí"}, {16, "Liên"}, {17, "Nhẫn"}, {18, "Ngọc bội"}, {19, "Phù"}};

// What is known from before is shown at once, but may have changed.
void openAnew(int type) {
  const bool isKnown = !shopItems(type).empty();
  openShop(type);
  setPopupSize(390, 220);
  if (isKnown) Service::GetCurrent()->openUI(type);
}

}  // namespace

namespace GameScr {
std::span<const GroupedShop> shopsInGroup(int group) {
  switch (group) {
    case Supplies: return supplies;
    case Clothes: return clothes;
    case Equipment: return equipment;
    default: return {};
  }
}

void openStore() { openAnew(ShopId::store); }

void openShopGroup(int group, int index) {
  const auto shops = shopsInGroup(group);
  if (index < 0 || index >= int(shops.size())) return;
  const bool isSecondList = group == Clothes && Char::ownChar()->gender == 0;
  openAnew(shops[std::size_t(index)].type + isSecondList);
  setShopSubTabGroup(group);
  setShopSubTab(index);
}
}  // namespace GameScr
