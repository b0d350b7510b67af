#include "game/character/item_moves.h"

#include <algorithm>
#include <set>

#include "base/base.h"
#include "game/goods/box_panel.h"
#include "game/workshop/order.h"
#include "net/Message.h"
#include "panel/panel_state.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace {
using GameScr::Items;

constexpr int firstMountItem = 29;

void place(Items& list, int index, int uiKind, const Ref<Item>& item) {
  auto& slot = list[index];
  // While a mount wears an item, the item's details don't contain the selling price. Request them again.
  if (item->uiKind == Item::MOUNT) {
    item->expires = item->detailsRequestTime = 0;
    item->detailsLoaded = false;
  }
  item->index = index;
  item->uiKind = uiKind;
  item->quantity = std::max(item->quantity, 1);  // items that a mount has worn can have quantity 0
  slot = item;
}

// Puts a worn item into an empty slot of the bag. If the slot isn't empty, throws, so that no item gets lost.
void putBack(Items& bag, int index, Ref<Item>& from) {
  if (!from || bag[index]) throw OutOfRange();
  place(bag, index, Item::BAG, from);
  from = nullptr;
}

// Puts on an item of the bag. The item that was worn in that slot takes its place in the bag.
void exchange(Items& bag, int bagIndex, Items& worn, int slot) {
  auto item = bag[bagIndex];
  auto old = worn[slot];
  item->isLock = true;
  worn[slot] = item;
  bag[bagIndex] = nullptr;
  if (old) place(bag, bagIndex, Item::BAG, old);
}

void moveOrMerge(Items& from, int fromIndex, Items& to, int toIndex, int uiKind) {
  auto item = from[fromIndex];
  auto stack = to[toIndex];
  if (!item) return;
  from[fromIndex] = nullptr;
  if (stack) stack->quantity += item->quantity;
  else place(to, toIndex, uiKind, item);
}

// Merges stacks of the same item, then closes the gaps. The server has sorted its own copy in the same way. Its message
// names the item templates that aren't merged.
void sort(Items& items, myReader& in) {
  std::set<int> neverMerged;
  while (in.available() > 1) neverMerged.insert(in.readUnsignedShort());
  auto isStack = [&](const Ref<Item>& item) {
    return item && item->template_->isStackable && !item->hasExpiry &&
           !neverMerged.contains(item->template_->templateId);
  };
  for (auto it = items.begin(); it != items.end(); ++it) {
    if (!isStack(*it)) continue;
    for (auto later = it + 1; later != items.end(); ++later) {
      const bool isSame = isStack(*later) && (*later)->template_->templateId == (*it)->template_->templateId;
      if (!isSame || (*later)->isLock != (*it)->isLock) continue;
      (*it)->quantity += (*later)->quantity;
      *later = nullptr;
    }
  }
  std::stable_partition(items.begin(), items.end(), [](auto& item) { return bool(item); });
  for (int i = 0; i < items.size() && items[i]; i++) items[i]->index = i;
}

// Reads the values that the server sends with every change of the equipment.
void readOwnValues(Message& m) {
  const auto own = Char::ownChar();
  own->readSpeedMaxHpMp(m);
  own->hpRegen = m.reader().readShort();
  own->mpRegen = m.reader().readShort();
}
}  // namespace

namespace GameScr {
void equipFromBag(int bagIndex) {
  auto& own = *Char::ownChar();
  auto item = own.bag[bagIndex];
  if (item->isWearable()) {
    const int slot = item->template_->type;
    exchange(own.bag, bagIndex, own.body, slot);
    item->index = slot;
    item->uiKind = Item::BODY;
    for (const int place : {ItemType::weapon, ItemType::shirt, ItemType::trousers})
      if (place < own.body.size() && own.body[place]) own.showWorn(*own.body[place]);
    own.updateItemOptionMarks();
  } else if (item->isKind29To33()) {
    const int type = item->template_->type;
    exchange(own.bag, bagIndex, own.mountSlots, type - firstMountItem);
    item->index = type;
    item->uiKind = Item::MOUNT;
  }
}

void itemMonToBag(Message& m) {
  guard("mount item to bag", [&] {
    readOwnValues(m);
    auto& own = *Char::ownChar();
    const int slot = m.reader().readUnsignedByte(), bagIndex = m.reader().readUnsignedByte();
    putBack(own.bag, bagIndex, own.mountSlots[slot]);
    if (slot == Char::mountSlot) own.isMountResting = own.isRidingB = own.isRidingA = own.isRidingFramed = false;
  });
  setIsItemInfoOpen(false);
}

void itemBodyToBag(Message& m) {
  guard("worn item to bag", [&] {
    readOwnValues(m);
    auto& own = *Char::ownChar();
    auto& in = m.reader();
    const int slot = in.readUnsignedByte(), bagIndex = in.readUnsignedByte(), head = in.readShort();
    putBack(own.bag, bagIndex, own.body[slot]);
    own.headPart = head;
    if (slot == ItemType::weapon) own.setDefaultWeaponPart();
    if (slot == ItemType::shirt) own.setDefaultBodyPart();
    if (slot == ItemType::trousers) own.setDefaultLegPart();
    own.updateItemOptionMarks();
  });
}

void itemBagToBox(Message& m) {
  guard("item to box", [&] {
    auto& own = *Char::ownChar();
    const int from = m.reader().readUnsignedByte(), to = m.reader().readUnsignedByte();
    auto& slot = slotFromServer(from);
    if (to < own.box.size()) moveOrMerge(own.bag, from, own.box, to, Item::BOX);
    else slot = nullptr;  // the box was closed meanwhile
  });
}

void itemBoxToBag(Message& m) {
  guard("item from box", [&] {
    const int from = m.reader().readUnsignedByte(), to = m.reader().readUnsignedByte();
    slotFromServer(to);
    moveOrMerge(sourceBox(), from, Char::ownChar()->bag, to, Item::BAG);
  });
}

void bagSort(Message& m) {
  guard("sorting the bag", [&] { sort(Char::ownChar()->bag, m.reader()); });
}

void boxSort(Message& m) {
  guard("sorting the box", [&] { sort(Char::ownChar()->box, m.reader()); });
}
}  // namespace GameScr
