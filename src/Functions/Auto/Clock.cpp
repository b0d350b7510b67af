/*
 * Builds waits that end when a condition holds or their time is up.
 */
#include "Functions/Auto/Clock.h"

#include "game/goods_state.h"
#include "world/Char.h"
#include "world/Item.h"

namespace {
constexpr int storageBox = 4;

int countItems() {
  int count = 0;
  // Adds up quantities, so a stack growing from 5 to 6 counts as an arrival.
  for (auto& item : Char::ownChar()->bag)
    if (item) count += item->quantity;
  return count;
}

::Wait waitFor(std::function<bool()> isThere, int limitMs) { return {0, steadyMs() + limitMs, std::move(isThere)}; }
}  // namespace

::Wait Clock::Wait(int shopType, int limitMs) {
  return waitFor(
      [=] { return shopType == storageBox ? !Char::ownChar()->box.empty() : !GameScr::shopItems(shopType).empty(); },
      limitMs);
}

::Wait Clock::WaitItemArrival(int limitMs) {
  // The capture counts the bag now, not when the wait is first checked.
  return waitFor([before = countItems()] { return countItems() > before; }, limitMs);
}
