#pragma once
// Items on their way through the workshop, the trade or the stall that is open in the running TAB. What is put in
// leaves its slot of the bag, here only; taken out, or when the panel closes, it goes back there.
#include <string>

#include "base/value.h"
#include "game/goods/goods_state.h"
#include "ui/Action.h"

class Command;

namespace GameScr {
// The rows of slots, and the places for a single item.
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

bool isInBag(const Ref<Item>& item);       // it still lies in its slot
bool isStillInBag(const Ref<Item>& item);  // and can be asked for: the player is told when it can't
Ref<Item> ownItem(int index);              // of that slot of the bag, also while it is staged; null for none
void putAlone(const Place& place, const Ref<Item>& item);           // what was there goes back
void putInto(const Slots& slots, int slot, const Ref<Item>& item);  // the same
bool putInto(const Slots& slots, const Ref<Item>& item);            // the first empty one. False: full, and it says so
bool isUpgradeMaterial(const Ref<Item>& item);  // for upgrading and socketing: stones and one insurance
void putUpgradeMaterial(const Ref<Item>& item);
void takeOut(const Ref<Item>& item);     // from wherever it is staged
bool loseStaged(const Ref<Item>& item);  // used up. False: it wasn't there
int countStaged(const Slots& slots);

// What the bag's side does with the item that its soft key was made for, while that still lies in its slot.
template <void (*put)(const Ref<Item>&)>
void fromBag(const Value& param) {
  const auto item = param.object<Item>();
  if (isStillInBag(item)) put(item);
}

// ---- Soft keys and questions of the workshops
void takeOutSelected(const Value& item);                  // back into the bag; without one, what is selected
Ref<Command> startKey(Action run, bool canStart = true);  // null when it can't
void showStagedMenu(const Value& item, Action start, bool canStart);
}  // namespace GameScr
