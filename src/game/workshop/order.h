#pragma once
// Remembers which items a request to a workshop was about, until the reply comes. By then the panel may be closed and
// the items back in the bag. Of the current account.
#include <optional>

#include "game/items/items.h"

namespace GameScr {
struct Order {
  Ref<Item> item;          // the item that is worked on; it stays
  Items materials;         // used up, even if the work fails
  Ref<Item> gem;           // set into the item if the work succeeds
  Array<int> counts = {};  // how many of each material are used; empty: whole stacks
};
// Call one of these after sending the request. The first shows "please wait" until the reply.
void placeOrder(const Order& order);
void placeOrderInBackground(const Order& order);

std::optional<Order> takeOrder();  // ends the order, but keeps its materials in the bag
// Ends the order and removes its materials. If there is no order, removes those of `staged`.
Order finishOrder(const Order& staged);
void applyWorkResult(Item& item, int upgrade);  // after the work: sets the new level of the item, and locks it
void useUp(const Ref<Item>& item);              // removes it from the panel and the bag
void useUp(const Order& order);                 // removes its materials
// The slot of the bag that a message of the server is about. If its item was put into a panel, returns it to the bag
// first, and removes it from the materials of the order.
Ref<Item>& slotFromServer(int bagIndex);
}  // namespace GameScr
