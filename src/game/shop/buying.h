#pragma once
// The menu for an item of the open shop: buy one, or a number that the player types.
#include "base/value.h"

namespace GameScr {
void openBuyMenu(const Value& item);
}
