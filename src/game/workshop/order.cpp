/*
 * Remembers per tab what was handed in for a piece of work, and clears it away when the result
 * comes. Placing an order stores it and marks the bag slots whose news is awaited; useUpOrder
 * later takes it back and removes the materials. There is one order at a time, so a new one
 * replaces the last.
 */
#include "game/workshop/order.h"

#include <algorithm>
#include <utility>

#include "base/environment.h"
#include "game/workshop/staging.h"
#include "panel/items/item_info.h"
#include "requests/awaited.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
struct State {
  enum { endsWithCharacter };
  std::optional<GameScr::Order> order;
};

}  // namespace

namespace GameScr {
void placeOrder(const Order& order) {
  placeOrderInBackground(order);
  GameCanvas::showWaitFor(awaited::Work);
}

void placeOrderInBackground(const Order& order) {
  tab<State>() = {order};
  awaited::begin(awaited::Work);
  const auto awaitSlot = [](auto& item) {
    // The index is awaited only for items of the bag, because only there does it name a bag slot.
    if (item && item->uiKind == Item::BAG) awaited::begin(awaited::Work, item->index);
  };
  awaitSlot(order.item), awaitSlot(order.gem);
  std::ranges::for_each(order.materials, awaitSlot);
}

// Reads and clears in one step, so a second call gets nothing and the same order can't be used up
// twice.
std::optional<Order> endOrder() { return std::exchange(tab<State>().order, std::nullopt); }

Order useUpOrder(const Order& staged) {
  const auto order = endOrder().value_or(staged);
  useUp(order);
  return order;
}

void applyWorkResult(Item& item, int upgrade) {
  item.upgrade = upgrade;
  item.isLock = true;
  item.clearExpiry();
  askForDetails(item);
}

void useUp(const Ref<Item>& item) {
  // Without the check, the index of an item from elsewhere would empty an unrelated bag slot.
  if (isInBag(item)) Char::ownChar()->bag[item->index] = nullptr;
  removeStaged(item);
}

void useUp(const Order& order) {
  for (int i = 0; i < order.materials.size(); i++) {
    const auto& stack = order.materials[i];
    if (!stack) continue;
    // No counts means whole stacks; otherwise counts must run parallel to materials. With a count
    // of 3, a stack of 3 disappears and a stack of 10 keeps 7 and leaves the panel.
    if (order.counts.empty() || stack->quantity <= order.counts[i]) {
      useUp(stack);
      continue;
    }
    stack->quantity -= order.counts[i];
    takeOut(stack);
  }
}

Ref<Item>& slotFromServer(int bagIndex) {
  awaited::slotReceived(bagIndex);
  // The server has sent this slot itself, so the order must forget the material there. Otherwise
  // useUp would later remove or reduce it a second time.
  if (auto& order = tab<State>().order)
    for (auto& material : order->materials)
      if (material && material->index == bagIndex) material = nullptr;
  if (const auto item = findOwnItem(bagIndex); item && !isInBag(item)) takeOut(item);
  return Char::ownChar()->bag[bagIndex];
}
}  // namespace GameScr
