#pragma once
// What the current account's character picks up, sells and drops automatically: sixteen options, some with a number or
// a list of item templates. Also the player's marks "sell" and "drop" on items of the bag, which end with the
// connection.
#include <array>
#include <string>
#include <vector>

#include "base/ref.h"

class Item;
class ItemTemplate;

namespace AutoLoot {
enum Option {
  Yen,
  Potions,  // from a level on
  Stones,   // from a level on
  Everything,
  Nothing,
  Near,       // only within a range; if off, the character goes there and back
  Weapons,    // from a level on
  Equipment,  // from a level on
  RareEquipment,
  Sell,  // items of its list
  Drop,  // items of its list; they are never picked up either
  Only,  // picks up only items of its list
  Books,
  TaskItems,
  EventItems,
  UsefulItems,
  OptionCount
};
extern const std::array<const char*, OptionCount> OptionLabels;

constexpr int highestValue = 32767;

bool IsOn(int option);
void ToggleOption(int option);  // also switches off the options that contradict it
bool HasValue(int option);
int GetValue(int option);
void SetValue(int option, int value);
bool HasIdList(int option);
const std::vector<int>& GetIdList(int option);
bool SetIdList(int option, const std::string& typed);  // false: it contains something that isn't an item id
void SetListed(int option, int id, bool on);

bool ShouldPick(const ItemTemplate& t);

// A mark is for all items of a kind, and ends when the bag has none left.
bool IsMarked(int itemTemplate, bool toSell);  // toSell false: marked to drop
bool ToggleMark(const Ref<Item>& item, bool toSell);

// True if the item was worn or upgraded. Such items are never sold, dropped or put on automatically.
bool IsInUse(const Item& item);

// True if the item would be sold as soon as it is in the bag, because of the player's marks or lists.
bool IsSoldAtOnce(const Ref<Item>& item);

// Protects items that a feature needs from being sold or dropped:  const AutoLoot::Keep row(isWanted);
class Keep {
 public:
  explicit Keep(bool (*test)(const Ref<Item>&));
};
}  // namespace AutoLoot
