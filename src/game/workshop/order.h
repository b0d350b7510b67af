#pragma once
// Remembers which items the current account's request to a workshop was about, until the reply comes. By then the panel
// may be closed and the items back in the bag.
#include <optional>

#include "panel/items/items.h"

namespace GameScr {
struct Order {
  Ref<Item> item;          // the item that is worked on; useUpOrder() doesn't remove it
  Items materials;         // used up, even if the work fails
  Ref<Item> gem;           // set into the item if the work succeeds
  Array<int> counts = {};  // how many of each material are used; empty: whole stacks
};
// Call one of these after sending the request. placeOrder() also shows "please wait" until the reply.
void placeOrder(const Order& order);
void placeOrderInBackground(const Order& order);

std::optional<Order> endOrder();  // ends the order, but doesn't remove its materials
// Ends and returns the order, and removes its materials. If there is no order, uses `staged` instead.
Order useUpOrder(const Order& staged);
// After the work: sets the item's new level, locks the item and requests its details.
void applyWorkResult(Item& item, int upgrade);
void useUp(const Ref<Item>& item);  // removes the item from the panel and the bag
void useUp(const Order& order);     // removes the order's materials
// The slot of the bag that a message of the server changes. If the player has put the slot's item into a panel, the
// item returns to the bag first. If the item is a material of the order, useUpOrder() won't remove it, because the
// server has already changed it.
Ref<Item>& slotFromServer(int bagIndex);
}  // namespace GameScr
