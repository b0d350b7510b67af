#pragma once
// Staged items are those that the player of the current account has put into the open workshop, trade or stall. On the
// client they leave their slot of the bag, on the server they stay there. They return to the slot when the player takes
// them out or the panel closes.
#include <string>

#include "base/value.h"
#include "game/workshop/staged_items.h"
#include "ui/Action.h"

class Command;

namespace GameScr {
// Access to the staged items of a panel: Slots for a group of cells, SingleCell for one cell.
struct Slots {
  Items (*get)();
  void (*set)(Items);
};
struct SingleCell {
  Ref<Item> (*get)();
  void (*set)(Ref<Item>);
};
extern const Slots upgradeSlots, processSlots, refineSlots, transformSlots, tradeSlots;
extern const SingleCell upgradeTarget, processItem, stallItem;

// ---- The bag
bool isInBag(const Ref<Item>& item);  // the item is still in its slot
// False, and tells the player why, if the item isn't in its slot any more or a request about it is pending.
bool checkInBag(const Ref<Item>& item);
Ref<Item> findOwnItem(int index);  // the item of this slot of the bag, even if the item is staged; null: none

// ---- Putting items in. An item that was in the same cell returns to the bag.
void putIntoCell(const SingleCell& place, const Ref<Item>& item);
void putInto(const Slots& slots, int slot, const Ref<Item>& item);
// Puts the item into the first empty cell. If there is none, tells the player and returns false.
bool putInto(const Slots& slots, const Ref<Item>& item);
bool isUpgradeMaterial(const Ref<Item>& item);  // stones and insurances, for upgrading and socketing
void putUpgradeMaterial(const Ref<Item>& item);
int countStaged(const Slots& slots);

// ---- Taking items out
void takeOut(const Ref<Item>& item);       // puts the item back into the bag
void returnStagedItems();                  // puts all staged items, and the xu offered in a trade, back into the bag
bool removeStaged(const Ref<Item>& item);  // empties the item's cell without changing the bag; false: it wasn't staged
void dropStagedItems();                    // forgets all staged items; call it when the server has sent a new bag

// For a soft key on the bag's side: calls put() with the key's item if checkInBag().
template <void (*put)(const Ref<Item>&)>
void putFromBag(const Value& param) {
  const auto item = param.object<Item>();
  if (checkInBag(item)) put(item);
}

// ---- Soft keys and questions of the workshops
void takeOutSelected(const Value& item);                  // puts the item back into the bag; null: the selected item
Ref<Command> startKey(Action run, bool canStart = true);  // null if canStart is false
void showStagedMenu(const Value& item, Action start, bool canStart);
}  // namespace GameScr
