#pragma once
// What the shops sell, and the items that the player has put into a panel ("staged"). Of the current account. The lists
// of the shops are kept until the connection ends. An array is empty until its list has arrived or its panel was
// opened.
#include "base/array.h"
#include "tabs/tab.h"

class Item;
class ItemStands;

namespace GameScr {
using Items = Array<Ref<Item>>;
using Stands = Array<Ref<ItemStands>>;

// The goods of a shop, by the number of the shop (2 weapons, 6 medicine, ... 35 treasure). Throws if no shop has that
// number.
Items& shopItems(int shopType);
// The item with that index, which may differ from its place in the list. Null: not known.
Ref<Item> soldIn(int shopType, int cell);
Ref<Item> offerOf(int shopType, int itemTemplate);  // null: it isn't sold there, or the list hasn't arrived

#define GOODS_STATE(ROW) ROW(Stands, getMarketItems, setMarketItems, market, {})

// After each row: the number of slots. Reset when the account returns to the login (staged_items.cpp).
#define STAGED_ITEMS(ROW)                                                                            \
  ROW(Items, getStoneRefineSlots, setStoneRefineSlots, stoneRefine, {}) /* 24 */                     \
  ROW(Items, getUpgradeSlots, setUpgradeSlots, upgrade, {})             /* 18, also gem socketing */ \
  ROW(Items, getProcessSlots, setProcessSlots, process, {})             /* 24, or 18 for delivery */ \
  ROW(Items, getTransformSlots, setTransformSlots, transform, {})       /* 3 */                      \
  ROW(Items, getTradeMyItems, setTradeMyItems, tradeMine, {})           /* 12 */                     \
  ROW(Items, getTradeOtherItems, setTradeOtherItems, tradeOther, {})    /* 12 */
STAGED_ITEMS(TAB_DECLARE)
GOODS_STATE(TAB_DECLARE)
}  // namespace GameScr
