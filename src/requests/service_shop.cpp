/*
 * Sends the player's shop, stall and item-changing requests. Each method writes one command and
 * its arguments, in the order in which they go out.
 */
#include "requests/request.h"

using namespace request;

void Service::buyItem(int shop, int index, int quantity, bool isAutomatic) {
  constexpr int automatic = 65;  // marks a purchase by AutoPurchase
  // The marker comes after the quantity, so an automatic purchase writes the quantity even when it
  // is 1: buyItem(1, 4, 1, true) sends 1, 4, 1, 65, and the same purchase by hand sends 1, 4.
  send(Cmd::Buy, i8(shop), i8(index), when(quantity >= 2 || isAutomatic, i16(quantity)),
       when(isAutomatic, i8(automatic)));
}
void Service::sellItem(int bagIndex, int quantity) {
  send(Cmd::Sell, changedSlot(bagIndex), when(quantity >= 2, i16(quantity)));
}
void Service::requestStallEntry(int listing) { send(Cmd::StallEntry, i32(listing)); }
void Service::buyStallEntry(int listing) { send(Cmd::BuyStallEntry, i32(listing)); }

void Service::transformItem(int bagIndex1, int bagIndex2, int bagIndex3) {
  send(Cmd::Transform, bagSlot(bagIndex1), bagSlot(bagIndex2), bagSlot(bagIndex3));
}
