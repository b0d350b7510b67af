// Groups of shops that share a panel, with a tab for each shop: medicine and food, clothes, equipment. Also opens
// the store, and the menu with the store and the groups.
#include "game/shop/shop_groups.h"

#include <span>

#include "game/shop/open_shop.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/service_panel.h"
#include "platform/mResources.h"
#include "ui/canvas_dialogs.h"
#include "world/characters/Char.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
struct GroupedShop {
  int type;  // clothes: the shop for men; the shop for women has the next number
  std::string_view tab;
};
constexpr GroupedShop supplies[] = {
    {6, "Dược phẩm (Xu)"}, {7, "Dược phẩm (Yên)"}, {8, "Thức ăn (Xu)"}, {ShopId::lockedFood, "Thức ăn (Yên)"}};
constexpr GroupedShop clothes[] = {{20, "Nón"}, {22, "Áo"}, {24, "Găng tay"}, {26, "Quần"}, {28, "Giày"}};
constexpr GroupedShop equipment[] = {{2, "Binh khí"}, {16, "Liên"}, {17, "Nhẫn"}, {18, "Ngọc bội"}, {19, "Phù"}};

void openWide(int type) {
  openShop(type);
  setPopupSize(390, 220);
}

std::span<const GroupedShop> shopsInGroup(int group) {
  switch (group) {
    case Supplies: return supplies;
    case Clothes: return clothes;
    case Equipment: return equipment;
    default: return {};
  }
}
}  // namespace

namespace GameScr {
std::vector<std::string_view> shopGroupTabs() {
  std::vector<std::string_view> tabs;
  for (auto& shop : shopsInGroup(shopSubTabGroup())) tabs.push_back(shop.tab);
  if (!tabs.empty()) tabs.push_back(mResources::weaponShopTabs[1]);
  return tabs;
}

int shownGroupTab() { return isBagSide() ? int(shopGroupTabs().size()) - 1 : shopSubTab(); }

void showGroupTab(int tab) {
  const bool isBag = tab + 1 == int(shopGroupTabs().size());
  isBag || tab == shopSubTab() ? showPanelSide(isBag) : openShopGroup(shopSubTabGroup(), tab);
}

void openStore() { openWide(ShopId::store); }

void openStoreMenu() {
  const auto& names = mResources::storeMenu;
  GameCanvas::showMenu({{names[0], openStore},
                        {names[1], [] { openShopGroup(Supplies, 0); }},
                        {names[2], [] { openShopGroup(Clothes, 0); }},
                        {names[3], [] { openShopGroup(Equipment, 0); }}});
}

void openShopGroup(int group, int index) {
  const auto shops = shopsInGroup(group);
  if (index < 0 || index >= int(shops.size())) return;
  const bool isForWomen = group == Clothes && Char::ownChar()->gender == 0;
  openWide(shops[std::size_t(index)].type + isForWomen);
  setShopSubTabGroup(group);
  setShopSubTab(index);
}
}  // namespace GameScr
