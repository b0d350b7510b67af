#pragma once
// Items of the bag that the character of the current account uses, refines or feeds by itself. The player switches this
// on in the menu of an item. Refining and feeding end with a lost connection, because the bag is then loaded again. For
// selling and dropping see AutoLoot.h.
#include <cstdint>
#include <functional>
#include <string>

#include "base/MyVector.h"
#include "base/value.h"
#include "tabs/tab.h"

class Item;

namespace GameScr {
// Templates of the items that are used by themselves. They come before those in the settings.
MyVector<int>& getMarkedToUse();
void askToUseAlways(const Ref<Item>& item, std::function<void()> begin);  // asks the player first if it is equipment

// Equipment that is refined again and again, and a gem that gets other gems until it gains a level. Slots are indexes
// of the bag; -1: off.
#define AUTO_REFINE_STATE(ROW)                                                                   \
  ROW(int, getAutoRefineSlot, setAutoRefineSlot, refineSlot, -1)                                 \
  ROW(bool, isAutoRefineWaiting, setAutoRefineWaiting, isRefineWaiting, false)                   \
  ROW(Ref<Item>, getAutoRefineItem, setAutoRefineItem, refineItem, {}) /* of the last request */ \
  ROW(int, getAutoGemSlot, setAutoGemSlot, gemSlot, -1)                                          \
  ROW(int, getAutoGemStartLevel, setAutoGemStartLevel, gemStartLevel, -1)                        \
  ROW(std::int64_t, getAutoGemNextTime, setAutoGemNextTime, gemNextTime, 0) /* ms */
AUTO_REFINE_STATE(TAB_DECLARE)
int getRefineLevel(const Item& item);       // -1: it must be transferred first
std::string refinePrice(const Item& item);  // of the next attempt, as text; empty: it can't be refined
void stopAutoRefine(const std::string& why);
void stopAutoGemRefine(const std::string& why);

// Commands in the menu of an item.
void toggleUse(const Value& item);
template <bool toSell>
void toggleMark(const Value& item);  // for selling or dropping by itself
void transferOnce(const Value& item);
void toggleRefine(const Value& item);
void toggleGemRefine(const Value& gem);

// Make one attempt. item_refining.cpp makes the next ones.
void refineStep(const Ref<Item>& item);
void gemStep(const Ref<Item>& gem);
}  // namespace GameScr
