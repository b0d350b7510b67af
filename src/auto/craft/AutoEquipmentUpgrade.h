#pragma once
// Upgrades the current account's equipment automatically: first what the character wears, then the items that the
// player has listed. With enough stones, the character goes to the smith, buys missing insurance, upgrades, and comes
// back. Its settings are the Preferences AutoUpgradeEnabled and Upgrade...; it only works while a mode of automatic
// play runs.
#include <string>

#include "base/ref.h"

class Item;
class myReader;

namespace AutoEquipmentUpgrade {
// Starts an upgrade if there is one to do. Only for steps that keep AutoStep::Upgrade from running. True: it has
// started.
bool StartUpgradeNow();
bool IsActive();
bool IsPanelStaged();  // true: the automatic upgrade uses the upgrade panel, so the player can't
// How many items of this stack the automatic upgrade uses; if it doesn't use the panel: the whole stack.
int StagedQuantity(const Item& item);
std::string StatusText();
int InsuranceBuyAmount(int kind);  // how many to buy at once; kind 0 to 3, see upgrade::insurances
void ClearStop();                  // call when the player has changed a setting: it may start again after a failure
bool TakeResult(int result, myReader& level);  // handles the server's reply; false: it is for the player's upgrade
}  // namespace AutoEquipmentUpgrade
