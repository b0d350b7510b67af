#include "game/shop/shop_goods.h"

#include <algorithm>
#include <map>

#include "game/shop/open_shop.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace GameScr;
struct State {
  enum { outlivesLogin };
  std::map<int, GameScr::Items> shops;
};
// A request to buy names the item only by its index. After a reconnect the server may have another list, so forget the
// old one.
const At linkEnded(Moment::ConnectionEnded, "goods of the shops", [] { tab<State>().shops.clear(); });
}  // namespace

namespace GameScr {
Items& shopItems(int shopType) {
  const auto shop = findShop(shopType);
  if (!shop) throw OutOfRange();
  return tab<State>().shops[shop->goods()];
}
Ref<Item> shopItemByIndex(int shopType, int index) {
  const auto& goods = shopItems(shopType);
  const auto item = std::ranges::find_if(goods, [=](auto& sold) { return sold && sold->index == index; });
  return item == goods.end() ? nullptr : *item;
}
Ref<Item> shopItemByTemplate(int shopType, int itemTemplate) {
  const auto& goods = shopItems(shopType);
  const auto item =
      std::ranges::find_if(goods, [=](auto& sold) { return sold && sold->template_->templateId == itemTemplate; });
  return item == goods.end() ? nullptr : *item;
}
}  // namespace GameScr
