#pragma once
// What the advanced settings of the running TAB ask for beside the modes: entry items of special areas, whom to fight.
#include <string>

#include "base/MyVector.h"

class Item;

namespace AdvancedAuto {
bool IsAnyAutoActive();  // a mode, the fire key's fighting, a group hunt: nobody plays by hand

bool ListContainsName(const MyVector<std::string>& names, const std::string& name);  // whatever the case

// Items that open an area. The ancient one is only used and bought while the character plays by itself.
enum EntryItem { AncientPass = 490, LegendPass = 833, ForbiddenPass = 1337 };
bool IsEntryItem(int itemTemplate);
std::string MissingPassTo(int map);  // after words about that map. Empty: the bag has one, or none opens it
bool SavesPassTo(int map);           // leaving that map costs another pass, and the player uses passes by hand
std::string LossOfLeaving();         // this place, for an errand. Empty: the character can come back

enum StoneMoney { Yen, Xu, Both };
int GetStoneMoneyMode();
void SetStoneMoneyMode(int mode);  // takes the nearest there is
}  // namespace AdvancedAuto
