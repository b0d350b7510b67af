#include "requests/awaited.h"
#include "requests/request.h"
#include "world/Char.h"
#include "world/ItemTemplate.h"
#include "world/kinds.h"

using namespace request;

namespace {
constexpr int useAll = 79;

// Who is about to die asks for his last potion until he gets it.
auto used(int slot) {
  return [=](myWriter& w) {
    const auto& bag = Char::ownChar()->bag;
    const auto item = slot >= 0 && slot < bag.size() ? bag[slot] : nullptr;
    const int type = item ? item->template_->type : -1;
    const bool isPotion = type == ItemType::hpPotion || type == ItemType::mpPotion;
    isPotion ? bagSlot{slot}(w) : changedSlot{slot}(w);
  };
}
}  // namespace

void Service::pickItem(int groundItem) { send(-14, i16(groundItem)); }
void Service::dropItem(int bagIndex) { send(-12, changedSlot(bagIndex)); }

void Service::useItem(int bagIndex) { send(11, used(bagIndex)); }
void Service::useItemAll(int bagIndex, int itemTemplate) {
  send(11, changedSlot(bagIndex), i8(useAll), i16(itemTemplate));
}
void Service::useItemChoice(int bagIndex, int choice) { send(12, used(bagIndex), i8(choice)); }
void Service::splitItemStack(int bagIndex, int amount) { send(-28, i8(-85), changedSlot(bagIndex), i32(amount)); }

void Service::itemBodyToBag(int slot) { send(15, i8(slot)); }
void Service::itemMonToBag(int slot) { send(108, i8(slot)); }
void Service::companionItemToBag(int slot) { send(117, i8(0), i8(slot)); }
void Service::itemBoxToBag(int boxIndex) { send(16, i8(boxIndex)); }
void Service::itemBagToBox(int bagIndex) { send(17, changedSlot(bagIndex)); }
void Service::bagSort() {
  if (awaited::ask(awaited::SortedBag)) send(-30, i8(-107));
}
void Service::boxSort() { send(-30, i8(-106)); }
void Service::depositBoxXu(int amount) { send(-30, i8(-105), i32(amount)); }
void Service::withdrawBoxXu(int amount) { send(-30, i8(-104), i32(amount)); }

void Service::requestItemInfo(int place, int index) { send(42, i8(place), i8(index)); }
void Service::requestItemPlayer(int charId, int slot) { send(94, i32(charId), i8(slot)); }
