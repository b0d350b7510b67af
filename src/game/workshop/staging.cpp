/*
 * Moves items between the slots of the bag and the cells of the panels. Putting in returns the
 * cell's old item, stores the new one and then clears its slot; taking out empties the cell and
 * restores the slot. The link between both is item->index, which must keep naming the slot while
 * the item is staged. The getters return arrays by value, so a change counts only after set().
 */
#include "game/workshop/staging.h"

#include <algorithm>

#include "base/environment.h"
#include "base/math.h"
#include "base/text.h"
#include "game/goods/trade.h"
#include "game/workshop/order.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/upgrade_rules.h"
#include "game/workshop/workshop_panels.h"
#include "panel/service_panel.h"
#include "panel/soft_keys.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"

namespace GameScr {
constexpr Slots upgradeSlots{getUpgradeSlots, setUpgradeSlots}, processSlots{getProcessSlots, setProcessSlots},
    refineSlots{getStoneRefineSlots, setStoneRefineSlots}, transformSlots{getTransformSlots, setTransformSlots},
    tradeSlots{getTradeMyItems, setTradeMyItems};
constexpr SingleCell upgradeTarget{getUpgradeTarget, setUpgradeTarget}, processItem{getProcessItem, setProcessItem},
    stallItem{getStallItem, setStallItem};
}  // namespace GameScr

namespace {
using namespace GameScr;

// removeStaged(), returnStagedItems() and dropStagedItems() go through these two lists.
// findStaged() uses this one too, but names its groups itself.
constexpr SingleCell allPlaces[] = {upgradeTarget, processItem, stallItem};
constexpr Slots allSlots[] = {upgradeSlots, processSlots, refineSlots, transformSlots, tradeSlots};

bool isInsurance(const Ref<Item>& item) { return item && item->template_->type == ItemType::insurance; }

void removeFromBag(const Ref<Item>& item) {
  // Clears the slot only if it still holds this very object, so an item that the server has put
  // there stays.
  if (isInBag(item)) Char::ownChar()->bag[item->index] = nullptr;
}

// Puts the item back into its slot, unless the server has put something else there meanwhile.
void returnToBag(const Ref<Item>& item) {
  auto& bag = Char::ownChar()->bag;
  if (item && item->index >= 0 && item->index < bag.size() && !bag[item->index]) bag[item->index] = item;
}

// True if the items in processSlots are from the bag. When splitting, these slots only show the stones that the player
// would get.
bool holdsProcessItems() { return !getIsSplitStonePanel(); }

// Looks for the slot number, not the object. The stones shown when splitting are left out, because
// they don't come from the bag.
Ref<Item> findStaged(int index) {
  for (auto& place : allPlaces)
    if (const auto item = place.get(); item && item->index == index) return item;
  for (auto& staged : {getUpgradeSlots(), getTransformSlots(), getStoneRefineSlots(), getTradeMyItems(),
                       holdsProcessItems() ? getProcessSlots() : Items()})
    for (auto& item : staged)
      if (item && item->index == index) return item;
  return nullptr;
}

}  // namespace

namespace GameScr {
bool isInBag(const Ref<Item>& item) {
  const auto& bag = Char::ownChar()->bag;
  return item && item->index >= 0 && item->index < bag.size() && bag[item->index] == item;
}

bool checkInBag(const Ref<Item>& item) {
  if (isInBag(item)) return awaited::isSlotFree(item->index);
  InfoMe::showSystemMessage(mResources::itemNotFound);
  return false;
}

Ref<Item> findOwnItem(int index) {
  const auto& bag = Char::ownChar()->bag;
  const auto item = index >= 0 && index < bag.size() ? bag[index] : nullptr;
  // The bag comes first: if the server has filled the slot again, its new item is returned rather
  // than the staged one.
  return item ? item : findStaged(index);
}

// The old item must go back before set() replaces it. Putting in the item that is already there
// returns it and removes it again, so nothing changes. A null item just empties the cell.
void putIntoCell(const SingleCell& place, const Ref<Item>& item) {
  returnToBag(place.get());
  place.set(item);
  removeFromBag(item);
}

// `slot` must lie within the array; it isn't checked here.
void putInto(const Slots& slots, int slot, const Ref<Item>& item) {
  auto staged = slots.get();
  returnToBag(staged[slot]);
  staged[slot] = item;
  slots.set(staged);
  removeFromBag(item);
}

bool putInto(const Slots& slots, const Ref<Item>& item) {
  const auto staged = slots.get();
  // An array of size 0 counts as full, so the panel must have set its cells before.
  for (int i = 0; i < staged.size(); i++)
    if (!staged[i]) return putInto(slots, i, item), true;
  GameCanvas::startOKDlg(mResources::quantityFull);
  return false;
}

bool isUpgradeMaterial(const Ref<Item>& item) { return isStone(item) || isInsurance(item); }

// Keeps to one insurance: a second one takes the cell of the first, which returns to the bag.
// Stones go into the first empty cell.
void putUpgradeMaterial(const Ref<Item>& item) {
  const auto staged = upgradeSlots.get();
  const auto other = std::ranges::find_if(staged, isInsurance);
  if (isInsurance(item) && other != staged.end()) return putInto(upgradeSlots, int(other - staged.begin()), item);
  putInto(upgradeSlots, item);
}

// Compares objects, not slot numbers, and searches all panels without stopping at the first match.
bool removeStaged(const Ref<Item>& item) {
  // Null would equal every empty cell and be reported as staged.
  if (!item) return false;
  bool wasStaged = false;
  for (auto& place : allPlaces)
    if (place.get() == item) wasStaged = true, place.set(nullptr);
  for (auto& slots : allSlots) {
    auto staged = slots.get();
    for (auto& slot : staged)
      if (slot == item) wasStaged = true, slot = nullptr;
    slots.set(staged);
  }
  return wasStaged;
}

void takeOut(const Ref<Item>& item) {
  // When splitting, processSlots only shows the stones that the player would get, so empty it.
  if (!holdsProcessItems()) processSlots.set(Items(processSlots.get().size()));
  // Only an item that was really staged returns. A selected stone of the splitting grid was
  // cleared above, so it isn't found and never gets into the bag.
  if (removeStaged(item)) returnToBag(item);
}

void returnStagedItems() {
  // Everything must be returned before dropStagedItems() below empties the cells.
  for (auto& place : allPlaces) returnToBag(place.get());
  for (auto& slots : allSlots)
    if (slots.get != processSlots.get || holdsProcessItems())
      for (auto& item : slots.get()) returnToBag(item);
  // The amount is set to 0 by dropStagedItems(), so a second call doesn't add it again.
  addTo(Char::ownChar()->coins, getTradeMyXu());
  dropStagedItems();
}

void dropStagedItems() {
  for (auto& place : allPlaces) place.set(nullptr);
  // New arrays of the same size, so an open panel keeps its number of cells.
  for (auto& slots : allSlots) slots.set(Items(slots.get().size()));
  setTradeMyXu(0);
}

int countStaged(const Slots& slots) {
  const auto staged = slots.get();
  return int(std::ranges::count_if(staged, [](auto& item) { return bool(item); }));
}

void takeOutSelected(const Value& param) {
  auto item = param.object<Item>();
  if (!item) item = selectedItem();
  takeOut(item);
  updateSoftKeys();
}

// canStart is fixed when the key is made, so call updateSoftKeys() after changing the staged
// items. Whether a request is pending is checked only when the key is pressed.
Ref<Command> startKey(Action run, bool canStart) {
  if (!canStart) return nullptr;
  return make<Command>(mResources::start, [run = std::move(run)](const Value& param) {
    if (awaited::isPending(awaited::Work)) return InfoMe::showSystemMessage(mResources::pleaseWait);
    run(param);
  });
}

void showStagedMenu(const Value& item, Action start, bool canStart) {
  GameCanvas::showMenu(
      {make<Command>(mResources::putBack, takeOutSelected, item), startKey(std::move(start), canStart)});
}

}  // namespace GameScr
