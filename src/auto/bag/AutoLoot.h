#pragma once
// What the running TAB's character picks up, sells and drops by itself: sixteen options, some with a number or a list
// of item templates, all of them saved at once; and the player's marks on items of the bag, which end with the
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
  Near,       // only within a range; else the character goes there and back
  Weapons,    // from a level on
  Equipment,  // from a level on
  RareEquipment,
  Sell,  // what is in its list
  Drop,  // what is in its list, and never picks it up
  Only,  // what is in its list
  Books,
  TaskItems,
  EventItems,
  UsefulItems,
  OptionCount
};
extern const std::array<const char*, OptionCount> OptionLabels;

constexpr int highestValue = 32767;

bool IsOn(int option);
void ToggleOption(int option);  // with those that it excludes
bool HasValue(int option);
int GetValue(int option);
void SetValue(int option, int value);
bool HasIdList(int option);
const std::vector<int>& GetIdList(int option);
bool SetIdList(int option, const std::string& typed);  // false: something in it is no number of a template
void SetListed(int option, int id, bool on);

bool ShouldPick(const ItemTemplate& t);

// All items of a kind, while the bag holds one.
bool IsMarked(int itemTemplate, bool toSell);  // else to drop
bool ToggleMark(const Ref<Item>& item, bool toSell);

// What has been worn or worked on stays as the player leaves it: nothing sells it, drops it or puts it on by itself.
bool IsInUse(const Item& item);

// Once it lies in the bag, by the player's marks and lists.
bool IsSoldAtOnce(const Ref<Item>& item);

// What a feature needs is neither sold nor dropped. Each adds its test:  const AutoLoot::Keep row(isWanted);
class Keep {
 public:
  explicit Keep(bool (*test)(const Ref<Item>&));
};
}  // namespace AutoLoot
