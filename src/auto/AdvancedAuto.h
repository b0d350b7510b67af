#pragma once
// Helpers for automatic play of the current account: whether it is on, lists of player names, passes that open an area,
// and the money for refining stones.
#include <string>

#include "base/MyVector.h"

class Item;

namespace AdvancedAuto {
bool IsAnyAutoActive();  // a mode runs, or the character attacks by itself

bool ListContainsName(const MyVector<std::string>& names, const std::string& name);  // ignores case and VIP marks

// Passes: items that open an area. A journey into the area of AncientPass or LegendPass always uses the pass. Otherwise
// automatic play uses only passes that the player has allowed.
enum EntryItem { AncientPass = 490, LegendPass = 833, ForbiddenPass = 1337 };
bool IsEntryItem(int itemTemplate);
std::string MissingPassTo(int map);  // names the missing pass, to append to a message; "" if none is missing
bool NeedsPassToReturn(int map);     // true: coming back to this map costs a pass that the player hasn't allowed
std::string WhyNotToLeave();         // why the character mustn't leave this map now; "" if it can come back

enum StoneMoney { Yen, Xu, Both };
int GetStoneMoneyMode();
void SetStoneMoneyMode(int mode);  // an invalid value becomes the nearest valid one
}  // namespace AdvancedAuto
