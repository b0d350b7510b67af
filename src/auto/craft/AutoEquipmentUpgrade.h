#pragma once
// Upgrades the running TAB's equipment by itself: what is worn first, then what the player has listed. The character
// goes to the smith when it has the stones, buys the insurance that is missing, and comes back. What it may do stands
// in the Preferences AutoUpgradeEnabled and Upgrade...; it needs the automatic play to be on.
#include <string>

#include "base/ref.h"

class Item;
class myReader;

namespace AutoEquipmentUpgrade {
bool BeginHere();  // for steps that leave the later ones no turn. True: it is under way, and comes back here
bool IsActive();
bool IsPanelStaged();                  // the upgrade panel is its own: the player's upgrade requests are held back
int StagedQuantity(const Item& item);  // of a stack in that panel, how many it takes; else the whole stack
std::string StatusText();
int InsuranceBuyAmount(int kind);              // 0 to 3, see upgrade_plan.h
void ClearStop();                              // the player has changed something: it may begin again
bool TakeResult(int result, myReader& level);  // false: it was the player who asked
}  // namespace AutoEquipmentUpgrade
