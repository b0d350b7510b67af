#include "game/workshop/order.h"

#include <utility>

#include "app/GameCanvas.h"
#include "game/items/item_info.h"
#include "game/workshop/staging.h"
#include "ui/Dialog.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
struct State {
  GameScr::Order order;
};
}  // namespace

namespace GameScr {
void placeOrder(const Order& order) {
  const auto wait = GameCanvas::getCurrentDialog();
  const bool isAwaited = wait && !wait->left && !wait->center;
  tab<State>().order = isAwaited ? order : Order();
}

void forgetOrder() { tab<State>().order = {}; }

void placeSilentOrder(const Order& order) { tab<State>().order = order; }

Order takeOrder() { return std::exchange(tab<State>().order, {}); }

Order finishOrder(const Order& staged) {
  auto order = takeOrder();
  if (!order.item && order.materials.empty()) order = staged;
  useUp(order.materials);
  return order;
}

void noteWork(Item& item, int upgrade) {
  item.upgrade = upgrade;
  item.isLock = true;
  item.clearExpiry();
  askForDetails(item);
}

void useUp(const Ref<Item>& item) {
  if (isInBag(item)) Char::ownChar()->bag[item->index] = nullptr;
  loseStaged(item);
}

void useUp(const Items& items) {
  for (auto& item : items) useUp(item);
}

void releaseSlot(int bagIndex) {
  for (auto& material : tab<State>().order.materials)
    if (material && material->index == bagIndex) material = nullptr;
  if (const auto item = ownItem(bagIndex); item && !isInBag(item)) takeOut(item);
}
}  // namespace GameScr
