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
void placeOrder(const Order& order);  // call it after sending the request; shows "please wait" until the reply
void placeOrderInBackground(const Order& order);  // the same, but without "please wait"
std::optional<Order> takeOrder();                 // ends the order, but doesn't remove its materials
Order finishOrder(const Order& staged);  // ends the order and removes its materials; staged: used if there is no order
void applyWorkResult(Item& item,
                     int upgrade);  // when the item comes back from the smith: sets its new level and locks it
void useUp(const Ref<Item>& item);  // removes it from the panel and the bag
void useUp(const Order& order);     // removes its materials
// The slot of the bag that a message of the server is about. If its item was put into a panel, returns it to the bag
// first, and removes it from the materials of the order.
Ref<Item>& slotFromServer(int bagIndex);
}  // namespace GameScr
