#include "game/workshop/order.h"

#include <utility>

#include "game/workshop/staging.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
struct State {
  GameScr::Order order;
};
}  // namespace

namespace GameScr {
void placeOrder(const Order& order) { tab<State>().order = order; }

Order takeOrder() { return std::exchange(tab<State>().order, {}); }

void useUp(const Ref<Item>& item) {
  if (isInBag(item)) Char::ownChar()->bag[item->index] = nullptr;
  loseStaged(item);
}

void useUp(const Items& items) {
  for (auto& item : items) useUp(item);
}
}  // namespace GameScr
