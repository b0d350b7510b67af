#pragma once
// What the running TAB has sent to a workshop, until the answer comes. By then the panel may be closed and everything
// back in the bag: the answer still finds what it is about.
#include <optional>

#include "game/goods/goods_state.h"

namespace GameScr {
struct Order {
  Ref<Item> item;          // worked on; stays
  Items materials;         // used up by the answer, whatever it is
  Ref<Item> gem;           // goes into the item when that succeeds
  Array<int> counts = {};  // taken of each material; empty: whole stacks
};
void placeOrder(const Order& order);        // of a request that has been sent: the player waits for its answer
void placeSilentOrder(const Order& order);  // the player needn't wait, but begins nothing else at a smith's
std::optional<Order> takeOrder();           // its materials are still there
Order finishOrder(const Order& staged);     // its materials are gone. Without an order it's about what is staged
void noteWork(Item& item, int upgrade);     // it has come back changed, and locked
void useUp(const Ref<Item>& item);          // gone from the panel or the bag
void useUp(const Order& order);             // its materials
Ref<Item>& namedSlot(int bagIndex);  // by the server: what was staged from there lies in it again, and is no order's
}  // namespace GameScr
