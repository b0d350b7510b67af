#pragma once
// The running TAB's shop lists and the items staged in panels. What a shop sells is known until the link ends; an array
// is empty until its list has arrived or its panel was opened.
#include "base/array.h"
#include "tabs/tab.h"

class Item;
class ItemStands;

namespace GameScr {
using Items = Array<Ref<Item>>;
using Stands = Array<Ref<ItemStands>>;
using CardBoard = Array<int>;

// The goods of a shop by its type number (2 weapons, 6 medicine, ... 35 treasure); of a number that is no shop: throws.
Items& shopItems(int shopType);
Ref<Item> soldIn(int shopType, int cell);           // which need not be its place in the list. Null: nothing known
Ref<Item> offerOf(int shopType, int itemTemplate);  // null: it isn't sold there, or nobody knows yet

#define GOODS_STATE(ROW)                                  \
  ROW(Stands, getMarketItems, setMarketItems, market, {}) \
  ROW(CardBoard, getFlipCardItems, setFlipCardItems, flipCards, {}) /* 9 item templates; empty: face down */

// Set back at the return to login (staged_items.cpp).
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
