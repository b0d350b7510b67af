#pragma once
// Sixteen options for the items that the character of the current account picks up, sells and drops automatically. Some
// options have a number or a list of item templates.
#include <array>
#include <string>
#include <vector>

class ItemTemplate;

namespace AutoLoot {
enum Option {
  Yen,
  Potions,  // from the chosen level on
  Stones,   // from the chosen level on
  Everything,
  Nothing,
  Near,       // picks up only items in a range; if off, the character goes to items anywhere on the map, and back
  Weapons,    // from the chosen level on
  Equipment,  // from the chosen level on
  RareEquipment,
  Sell,  // sells the items in this option's list
  Drop,  // drops the items in this option's list, and doesn't pick them up
  Only,  // picks up only the items in this option's list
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
}  // namespace AutoLoot
