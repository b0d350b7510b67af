#pragma once
// The goods of the shops, as the server has sent them to the current account. The lists are kept until the connection
// ends.
#include "panel/items/items.h"

namespace GameScr {
// The goods of a shop, by the number of the shop (2 weapons, 6 medicine, ... 35 treasure). Empty until the list has
// arrived. Throws if no shop has that number.
Items& shopItems(int shopType);
// The item with that index, which may differ from its place in the list. Null: not known.
Ref<Item> shopItemByIndex(int shopType, int index);
Ref<Item> shopItemByTemplate(int shopType, int itemTemplate);  // null: it isn't sold there, or the list hasn't arrived
}  // namespace GameScr
