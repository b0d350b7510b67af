#include "game/goods/goods_state.h"

#include <map>
#include <utility>

#include "login/SelectServerScr.h"

namespace {
using namespace GameScr;
struct State {
  static constexpr bool outlivesLogin = true;
  GOODS_STATE(TAB_FIELD)
  std::map<int, GameScr::Items> shops;
  int server = -1;  // whose they are
};

// Shop types that share their goods or have any.
int goodsOf(int shopType) {
  if (shopType == 52) return 32;
  for (int known : {2, 6, 7, 8, 9, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27, 28, 29, 32, 34, 35})
    if (known == shopType) return known;
  throw OutOfRange();
}
}  // namespace

namespace GameScr {
Items& shopItems(int shopType) {
  auto& s = tab<State>();
  const int server = SelectServerScr::getSelectedServer();
  if (std::exchange(s.server, server) != server) s.shops.clear();
  return s.shops[goodsOf(shopType)];
}
GOODS_STATE(TAB_DEFINE)
}  // namespace GameScr
