// Shops side by side in one panel with a row of tabs: medicine and food, clothes, equipment. And the store, which is
// one shop with four kinds of goods.
#include <algorithm>

#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/screen/screen_tables.h"
#include "game/shop/open_shop.h"
#include "game/shop/shop.h"
#include "requests/Service.h"
#include "world/Char.h"

namespace {
using namespace GameScr;
constexpr int storeType = 14, clothesGroup = 2;
constexpr std::array<std::array<int, 5>, 4> types{{{}, {6, 7, 8, 9}, {20, 22, 24, 26, 28}, {2, 16, 17, 18, 19}}};

// What is known from before is shown at once, but may have changed.
void openAnew(int type) {
  const bool isKnown = !shopItems(type).empty();
  openShop(type);
  setPopupSize(390, 220);
  if (isKnown) Service::GetCurrent()->openUI(type);
}

}  // namespace

namespace GameScr {
int countShopsInGroup(int group) {
  if (group < 1 || group >= int(types.size())) return 0;
  const auto& all = types[std::size_t(group)];
  return int(all.size() - std::size_t(std::ranges::count(all, 0)));
}

void openStore() { openAnew(storeType); }

void openShopGroup(int group, int index) {
  if (index < 0 || index >= countShopsInGroup(group)) return;
  const bool isSecondList = group == clothesGroup && Char::ownChar()->gender == 0;
  openAnew(types[std::size_t(group)][std::size_t(index)] + isSecondList);
  setShopSubTabGroup(group);
  setShopSubTab(index);
}
}  // namespace GameScr
