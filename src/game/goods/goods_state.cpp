/*
 * Keeps the goods of the shops in memory, one list for each goods() number, and drops them all
 * when shopItems() finds that another server is selected.
 */
#include "game/goods/goods_state.h"

#include <map>
#include <utility>

#include "game/shop/shop.h"
#include "login/SelectServerScr.h"

namespace {
using namespace GameScr;
struct State {
  enum { outlivesLogin };
  GOODS_STATE(TAB_FIELD)
  std::map<int, GameScr::Items> shops;
  int server = -1;  // whose they are
};
}  // namespace

namespace GameScr {
Items& shopItems(int shopType) {
  const auto shop = findShop(shopType);
  if (!shop) throw OutOfRange();
  auto& s = tab<State>();
  const int server = SelectServerScr::getSelectedServer();
  if (std::exchange(s.server, server) != server) s.shops.clear();
  // The first access creates an empty list, which the caller can fill through the reference.
  return s.shops[shop->goods()];
}
GOODS_STATE(TAB_DEFINE)
}  // namespace GameScr
