#pragma once
// The items in the cells of the current account's workshops and trade: those that the player has put in (see
// staging.h), the partner's offer, and the stones that splitting would give. An array has size 0 until its panel is
// opened.
#include "panel/items/items.h"
#include "tabs/tab.h"

namespace GameScr {
#define STAGED_ITEMS(ROW)                                                                                  \
  ROW(Items, getStoneRefineSlots, setStoneRefineSlots, stoneRefine, {}) /* 24 cells */                     \
  ROW(Items, getUpgradeSlots, setUpgradeSlots, upgrade, {})             /* 18 cells, also for socketing */ \
  ROW(Items, getProcessSlots, setProcessSlots, process, {})             /* 24 cells, or 18 for delivery */ \
  ROW(Items, getTransformSlots, setTransformSlots, transform, {})       /* 3 cells */                      \
  ROW(Items, getTradeMyItems, setTradeMyItems, tradeMine, {})           /* 12 cells */                     \
  ROW(Items, getTradeOtherItems, setTradeOtherItems, tradeOther, {})    /* 12 cells */                     \
  ROW(Ref<Item>, getUpgradeTarget, setUpgradeTarget, upgradeTarget, {})                                    \
  ROW(Ref<Item>, getProcessItem, setProcessItem, processItem, {}) /* item to work on, or gem to socket */  \
  ROW(Ref<Item>, getStallItem, setStallItem, stallItem, {})
STAGED_ITEMS(TAB_DECLARE)
}  // namespace GameScr
