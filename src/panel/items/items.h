#pragma once
// The items of a list or of several cells; null: an empty cell.
#include "base/array.h"

class Item;

namespace GameScr {
using Items = Array<Ref<Item>>;
}
