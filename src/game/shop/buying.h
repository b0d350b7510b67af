#pragma once
// The soft key for an item of the open shop: one or several of it.
#include "base/value.h"

namespace GameScr {
void openBuyMenu(const Value& item);
}
