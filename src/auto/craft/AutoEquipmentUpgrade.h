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
// Starts an upgrade now. For steps after which AutoStep::Upgrade doesn't run. True: it has started.
bool StartUpgradeNow();
bool IsActive();
bool IsPanelStaged();                  // true: it uses the upgrade panel, so the player can't upgrade now
int StagedQuantity(const Item& item);  // how many of this stack it uses; the whole stack if it isn't in its panel
std::string StatusText();
int InsuranceBuyAmount(int kind);  // how many to buy at once; kind 0 to 3, see upgrade::insurances
void ClearStop();                  // call when the player has changed a setting: it may start again after a failure
bool TakeResult(int result, myReader& level);  // handles the server's reply; false: it is for the player's upgrade
}  // namespace AutoEquipmentUpgrade
