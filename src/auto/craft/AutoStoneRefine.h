#pragma once
// Refines stones automatically for the current account: at the smith of a village, tries to turn four stones of a kind
// into one of the next kind, up to level Preferences::LuyenDaCap. Its other settings are AutoLuyenDaCap and
// LuyenDaMoneyMode.
#include "auto/AutoStep.h"
#include "base/ref.h"

class Item;

namespace AutoStoneRefine {
bool IsBusy();            // true: the character is on its way to the smith or refining there
AutoStep::Result Tick();  // one step of automatic play
void ClearPause();        // call when a setting has changed: refining may start again after a failure
bool TakeResult(const Ref<Item>& stone, bool isSuccess);  // handles the server's reply; true: it was for this feature
}  // namespace AutoStoneRefine
