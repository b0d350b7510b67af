// Bag, box and equipment of a character. The server decides about every move; these functions carry it out. They read
// and check the whole message before they move an item.
#include <algorithm>
#include <set>

#include "base/base.h"
#include "game/goods/box_panel.h"
#include "game/items/item_effect.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "net/Message.h"
#include "requests/Service.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemOption.h"
#include "world/ItemTemplate.h"
#include "world/Npc.h"
#include "world/Task.h"
#include "world/game_data.h"
#include "world/kinds.h"

namespace {
using Items = Array<Ref<Item>>;

constexpr int firstMountItem = 29;
constexpr int taskAnimation = 21;
constexpr int setOption = 2;

Ref<Item> itemAt(const Items& list, int index) { return index >= 0 && index < list.size() ? list[index] : Ref<Item>(); }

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

// Puts on an item of the bag. What was worn in that slot takes its place in the bag.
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
  std::set<int> kept;
  while (in.available() > 1) kept.insert(in.readUnsignedShort());
  auto isStack = [&](const Ref<Item>& item) {
    return item && item->template_->isStackable && !item->hasExpiry && !kept.contains(item->template_->templateId);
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

void markOptions(const Ref<Item>& item, int count) {
  if (!item || !item->options) return;
  for (auto& o : *item->options) {
    if (!o) continue;
    const int kind = o->template_->kind;
    static constexpr std::array unlockedAt{4, 8, 12, 14, 16};  // upgrade levels for options of the kinds 3 to 7
    o->active = 0;
    if (kind == setOption) o->active = count-- > 0;
    else if (kind >= 3 && kind <= 7) o->active = item->upgrade >= unlockedAt[std::size_t(kind - 3)];
  }
}
}  // namespace

// ---- What is in the bag

int Char::indexOfItemInBag(int templateId) {
  auto& bag = ownChar()->bag;
  auto it = std::ranges::find_if(
      bag, [&](auto& i) { return i && i->template_->templateId == templateId && i->quantity > 0; });
  return it == bag.end() ? -1 : int(it - bag.begin());
}

Ref<Item> Char::findItemInBag(int templateId) { return itemAt(ownChar()->bag, indexOfItemInBag(templateId)); }
bool Char::hasItemInBag(int templateId) { return indexOfItemInBag(templateId) >= 0; }

int Char::countFreeBagSlots() {
  return int(std::ranges::count_if(ownChar()->bag, [](auto& item) { return !item; }));
}

std::int64_t Char::bagStoneValue() {
  std::int64_t sum = 0;
  for (auto& item : ownChar()->bag) {
    if (!item || item->template_->type != ItemType::stone) continue;
    const int id = item->template_->templateId;
    if (id >= 0 && id <= 4) sum += GameScr::stoneValues[id];
  }
  return sum;
}

bool Char::useItemOfType(int type) {
  const int ownLevel = ownChar()->level;
  for (int i = 0; i < bag.size(); i++)
    if (bag[i] && bag[i]->template_->type == type && bag[i]->template_->level <= ownLevel)
      return Service::GetCurrent()->useItem(i), true;
  return false;
}

// ---- Moves

void Char::equipFromBag(int bagIndex) {
  auto item = bag[bagIndex];
  if (item->isWearable()) {
    const int slot = item->template_->type;
    exchange(bag, bagIndex, body, slot);
    item->index = slot;
    item->uiKind = Item::BODY;
    for (const int place : {ItemType::weapon, ItemType::shirt, ItemType::trousers})
      if (auto worn = itemAt(body, place)) showWorn(*worn);
    updateItemOptionMarks();
  } else if (item->isKind29To33()) {
    const int type = item->template_->type;
    exchange(bag, bagIndex, mountSlots, type - firstMountItem);
    item->index = type;
    item->uiKind = Item::MOUNT;
  }
}

void Char::itemMonToBag(Message& m) {
  guard("mount item to bag", [&] {
    readSpeedMaxHpMp(m);
    auto& in = m.reader();
    auto own = ownChar();
    own->hpRegen = in.readShort();
    own->mpRegen = in.readShort();
    const int slot = in.readUnsignedByte(), bagIndex = in.readUnsignedByte();
    putBack(bag, bagIndex, mountSlots[slot]);
    if (slot == mountSlot) isMountResting = isRidingB = isRidingA = isRidingFramed = false;
  });
  GameScr::setIsItemInfoOpen(false);
}

void Char::itemBodyToBag(Message& m) {
  guard("worn item to bag", [&] {
    readSpeedMaxHpMp(m);
    auto& in = m.reader();
    auto own = ownChar();
    own->hpRegen = in.readShort();
    own->mpRegen = in.readShort();
    const int slot = in.readUnsignedByte(), bagIndex = in.readUnsignedByte(), head = in.readShort();
    putBack(bag, bagIndex, body[slot]);
    own->headPart = head;
    if (slot == ItemType::weapon) setDefaultWeaponPart();
    if (slot == ItemType::shirt) setDefaultBodyPart();
    if (slot == ItemType::trousers) setDefaultLegPart();
    updateItemOptionMarks();
  });
}

void Char::itemBagToBox(Message& m) {
  guard("item to box", [&] {
    const int from = m.reader().readUnsignedByte(), to = m.reader().readUnsignedByte();
    auto& slot = GameScr::slotFromServer(from);
    if (to < box.size()) moveOrMerge(bag, from, box, to, Item::BOX);
    else slot = nullptr;  // the box was closed meanwhile
  });
}

void Char::itemBoxToBag(Message& m) {
  guard("item from box", [&] {
    const int from = m.reader().readUnsignedByte(), to = m.reader().readUnsignedByte();
    GameScr::slotFromServer(to);
    moveOrMerge(GameScr::sourceBox(), from, bag, to, Item::BAG);
  });
}

void Char::bagSort(Message& m) {
  guard("sorting the bag", [&] { sort(bag, m.reader()); });
}

void Char::boxSort(Message& m) {
  guard("sorting the box", [&] { sort(box, m.reader()); });
}

void Char::clearTask() {
  playCharEffectB(taskAnimation);
  task = nullptr;
  for (int slot = 0; slot < bag.size(); slot++)  // use ownItem(), because an item may have been put into a panel
    if (const auto item = GameScr::ownItem(slot); item && item->template_->type >= 23 && item->template_->type <= 25)
      GameScr::useUp(item);
  Npc::resetTaskMarkers();
}

void Char::updateItemOptionMarks() {
  // The pieces of the three sets. Two worn pieces activate one bonus of the set, three pieces activate two.
  static constexpr std::array<std::array<int, 3>, 3> sets{{{0, 6, 5}, {2, 8, 7}, {3, 4, 9}}};
  for (auto& [first, second, bond] : sets) {
    const int count = bool(itemAt(body, first)) + bool(itemAt(body, second)) - !itemAt(body, bond);
    for (int slot : {first, second, bond}) markOptions(itemAt(body, slot), count);
  }
  auto sword = itemAt(body, ItemType::weapon);
  if (!sword || !sword->options) return;
  for (auto& o : *sword->options)
    if (o && o->template_->kind == setOption) o->active = sword->tier == getClassGroup();
}
