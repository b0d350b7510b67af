/*
 * Moves, uses, splits and sorts items and asks for their details. Requests that change a known bag
 * slot pass it as changedSlot, which checks the slot and starts the wait while send() builds the
 * message. After dropItem(3), a second request for slot 3 is therefore dropped until that wait
 * ends.
 */
#include "requests/awaited.h"
#include "requests/request.h"

using namespace request;

void Service::pickItem(int groundItem) { send(Cmd::PickUp, i16(groundItem)); }
void Service::dropItem(int bagIndex) { send(Cmd::Drop, changedSlot(bagIndex)); }

void Service::useItemAll(int bagIndex, int itemTemplate) {
  constexpr int useAll = 79;
  send(Cmd::UseItem, changedSlot(bagIndex), i8(useAll), i16(itemTemplate));
}
void Service::splitItemStack(int bagIndex, int amount) { send(Cmd::SplitStack, changedSlot(bagIndex), i32(amount)); }

// This slot isn't in the bag, so it is a plain i8 and starts no wait.
void Service::itemBodyToBag(int slot) { send(Cmd::BodyToBag, i8(slot)); }
void Service::itemMonToBag(int slot) { send(Cmd::MountToBag, i8(slot)); }
void Service::companionItemToBag(int slot) { send(Cmd::Decorations, i8(0), i8(slot)); }
void Service::itemBoxToBag(int boxIndex) { send(Cmd::BoxToBag, i8(boxIndex)); }
void Service::itemBagToBox(int bagIndex) { send(Cmd::BagToBox, changedSlot(bagIndex)); }
void Service::bagSort() {
  // The wait must begin before sending. While it lasts, mayChange() is true for each slot, so
  // changedSlot requests are dropped too.
  if (awaited::tryBegin(awaited::SortedBag)) send(Cmd::SortBag);
}
void Service::boxSort() { send(Cmd::SortBox); }
void Service::depositBoxXu(int amount) { send(Cmd::XuToBox, i32(amount)); }
void Service::withdrawBoxXu(int amount) { send(Cmd::XuFromBox, i32(amount)); }

void Service::requestItemInfo(int place, int index) { send(Cmd::ItemDetails, i8(place), i8(index)); }
void Service::requestItemPlayer(int charId, int slot) { send(Cmd::ViewedItem, i32(charId), i8(slot)); }
