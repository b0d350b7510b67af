#include "game/workshop/order.h"

#include <algorithm>
#include <utility>

#include "app/GameCanvas.h"
#include "auto/PlayerAsked.h"
#include "base/environment.h"
#include "game/items/item_info.h"
#include "game/panel/panel_state.h"
#include "game/workshop/staging.h"
#include "platform/mSystem.h"
#include "requests/patience.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
constexpr int longestWaitMs = 10000;  // not every server answers each order
struct State {
  enum { endsWithCharacter };
  std::optional<GameScr::Order> order;
  std::int64_t awaitedUntil = 0;
};

// He may fetch something from another account meanwhile. Later he has forgotten it.
constexpr int soonBackMs = 600000;
struct Left {
  std::int64_t at = -soonBackMs;
};
const At tabLeft(Moment::TabLeft, "workshop", [] { tab<Left>().at = steadyMs(); });
}  // namespace

namespace GameScr {
void placeOrder(const Order& order) {
  placeSilentOrder(order);
  GameCanvas::startWaitDlgNoCancel();
}

void forgetOrder() { tab<State>() = {}; }
void endOrderSoon() {
  auto& until = tab<State>().awaitedUntil;
  until = std::min(until, steadyMs() + patience::underWayMs);
}

void placeSilentOrder(const Order& order) { tab<State>() = {order, steadyMs() + longestWaitMs}; }

bool isOrderAwaited() {
  const auto& s = tab<State>();
  return s.order && steadyMs() < s.awaitedUntil;
}

// Who trades may think for long, but no partner keeps an account for the night.
bool isPlayerServed() {
  const bool isShown = ClientManager::isOnScreen();
  const bool isSoonBack = isShown ? mSystem::currentTimeMillis() < GameCanvas::lastInputMs + soonBackMs
                                  : steadyMs() < tab<Left>().at + soonBackMs;
  return isSoonBack && (getIsTradePanel() || (isServicePanelOpen() && (!isShown || IsPlayerThere())));
}

bool isSmithFree(const Ref<Item>& own) {
  const bool isOwn = own && isOrderAwaited() && tab<State>().order->item == own;
  return !isPlayerServed() && (isOwn || !isOrderAwaited());
}

std::optional<Order> takeOrder() { return std::exchange(tab<State>().order, std::nullopt); }

Order finishOrder(const Order& staged) {
  const auto order = takeOrder().value_or(staged);
  useUp(order);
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

void useUp(const Order& order) {
  for (int i = 0; i < order.materials.size(); i++) {
    const auto& stack = order.materials[i];
    if (!stack) continue;
    if (order.counts.empty() || stack->quantity <= order.counts[i]) {
      useUp(stack);
      continue;
    }
    stack->quantity -= order.counts[i];
    takeOut(stack);
  }
}

Ref<Item>& namedSlot(int bagIndex) {
  if (auto& order = tab<State>().order)
    for (auto& material : order->materials)
      if (material && material->index == bagIndex) material = nullptr;
  if (const auto item = ownItem(bagIndex); item && !isInBag(item)) takeOut(item);
  return Char::ownChar()->bag[bagIndex];
}
}  // namespace GameScr
