#pragma once
// Sells and drops items of the current account's bag automatically: those that the player has marked in the menu of an
// item, and those in the lists of AutoLoot.h. The marks end with the connection.
#include "base/ref.h"

class Item;

namespace AutoLoot {
// A mark is for all items of a kind, and ends when the bag has none left.
bool IsMarked(int itemTemplate, bool toSell);  // toSell false: marked to drop
bool ToggleMark(const Ref<Item>& item, bool toSell);

// True for upgraded items and for locked equipment, which somebody has probably worn. The player's marks and lists
// don't sell, drop or use them.
bool IsInUse(const Item& item);

// Protects items that a feature needs from being sold or dropped:  const AutoLoot::Keep row(isWanted);
class Keep {
 public:
  explicit Keep(bool (*test)(const Ref<Item>&));
};
}  // namespace AutoLoot
