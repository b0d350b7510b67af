#pragma once
// The clan's storage, as requests need it: they name the selected slot.
#include "base/ref.h"

class Item;

namespace clan {
bool selectStored(const Ref<Item>& item);  // false, and the player knows: something else lies in its slot now
}
