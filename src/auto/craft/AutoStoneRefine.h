#pragma once
// Makes four single stones one of the next kind, again and again up to Preferences::LuyenDaCap, at the smith of a
// village. Preferences: AutoLuyenDaCap, LuyenDaMoneyMode.
#include "auto/AutoStep.h"

#include "base/ref.h"

class Item;

namespace AutoStoneRefine {
bool IsBusy();
AutoStep::Result Tick();                                  // of the automatic play
void ClearPause();                                        // the player has changed something: it may begin again
bool TakeResult(const Ref<Item>& stone, bool isSuccess);  // true: it was its stone
}  // namespace AutoStoneRefine
