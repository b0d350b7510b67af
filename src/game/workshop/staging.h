#pragma once
// Staged items are those that the player has put into the open workshop, trade or stall. They leave their slot of the
// bag, but only on the client. They return to it when the player takes them out or the panel closes. Of the current
// account.
#include <string>

#include "base/value.h"
#include "game/workshop/staged_items.h"
#include "ui/Action.h"

class Command;

namespace GameScr {
// Slots: several cells for staged items. Place: a cell for one item.
struct Slots {
  Items (*get)();
  void (*set)(Items);
};
struct Place {
  Ref<Item> (*get)();
  void (*set)(Ref<Item>);
};
extern const Slots upgradeSlots, processSlots, refineSlots, transformSlots, tradeSlots;
extern const Place upgradeTarget, processItem, stallItem;

bool isInBag(const Ref<Item>& item);       // it is still in its slot
bool isStillInBag(const Ref<Item>& item);  // isInBag(), and no request about it is pending; if not, tells the player
Ref<Item> ownItem(int index);              // the item of that slot of the bag, even if it is staged; null: none
void putAlone(const Place& place, const Ref<Item>& item);           // an item that was there returns to the bag
void putInto(const Slots& slots, int slot, const Ref<Item>& item);  // an item in that slot returns to the bag
// Into the first empty cell; false: it's full, the player is told.
bool putInto(const Slots& slots, const Ref<Item>& item);
bool isUpgradeMaterial(const Ref<Item>& item);  // stones and insurances, for upgrading and socketing
void putUpgradeMaterial(const Ref<Item>& item);
void takeOut(const Ref<Item>& item);       // takes it out of the panel, back into the bag
bool removeStaged(const Ref<Item>& item);  // removes it from the panel; false: it wasn't there
int countStaged(const Slots& slots);

// For a soft key on the bag's side: calls put() with the key's item, if it is still in its slot.
template <void (*put)(const Ref<Item>&)>
void fromBag(const Value& param) {
  const auto item = param.object<Item>();
  if (isStillInBag(item)) put(item);
}

// ---- Soft keys and questions of the workshops
void takeOutSelected(const Value& item);                  // returns the item to the bag, or else the selected one
Ref<Command> startKey(Action run, bool canStart = true);  // null if canStart is false
void showStagedMenu(const Value& item, Action start, bool canStart);
}  // namespace GameScr
