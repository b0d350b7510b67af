#pragma once
// Combines four stones of a kind into one of the next kind at the smith of a village, again and again, up to level
// Preferences::LuyenDaCap. Its other settings are AutoLuyenDaCap and LuyenDaMoneyMode.
#include "auto/AutoStep.h"

#include "base/ref.h"

class Item;

namespace AutoStoneRefine {
bool IsBusy();
AutoStep::Result Tick();  // one step of automatic play
void ClearPause();        // call when the player has changed a setting: it may start again after a failure
bool TakeResult(const Ref<Item>& stone, bool isSuccess);  // handles the server's reply; true: it was for this feature
}  // namespace AutoStoneRefine
