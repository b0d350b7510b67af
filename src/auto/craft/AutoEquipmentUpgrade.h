#pragma once
// Upgrades the current account's equipment automatically: first what the character wears in the chosen slots, then the
// items that the player has listed. With enough stones, the character goes to the smith, buys missing insurance,
// upgrades, and comes back. The settings are the Preferences AutoUpgradeEnabled and Upgrade...; the feature only works
// while a mode of automatic play runs.
#include <string>

class myReader;

namespace AutoEquipmentUpgrade {
// Starts an upgrade if there is one to do; true: it has started. Usually the step AutoStep::Upgrade does that. The
// steps for fame tasks and for summoning the clone keep that step from running, so they call this function.
bool StartUpgradeNow();
bool IsActive();
bool IsPanelStaged();  // true: the automatic upgrade uses the upgrade panel, so the player can't
// While IsPanelStaged(), the player can only close the panel, which switches the automatic upgrade off. True: no other
// part of the screen gets the input of this tick.
bool HandleStagedPanel();
std::string StatusText();
int InsuranceBuyAmount(int kind);  // how many to buy at once; kind 0 to 3, see upgrade::insurances
void ClearStop();                  // call when a setting has changed: upgrades may start again after a failure
bool TakeResult(int result, myReader& level);  // handles the server's reply; false: it is for a request of the player
}  // namespace AutoEquipmentUpgrade
