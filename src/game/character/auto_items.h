#pragma once
// What the player has told the automatic play to do with one item of the running TAB's bag, beside the marks of its
// kind (AutoLoot.h, social_state.h). The menu of an item switches it. What is refined or fed ends with a lost
// link, which brings the bag anew.
#include <cstdint>
#include <functional>
#include <string>

#include "base/MyVector.h"
#include "base/value.h"
#include "tabs/tab.h"

class Item;

namespace GameScr {
// Templates of items that are used by themselves, before those of the settings.
MyVector<int>& getMarkedToUse();
void askToUseAlways(const Ref<Item>& item, std::function<void()> begin);  // asks only about what is worn

// A piece of equipment that is refined again and again, and a gem that is fed until it gains a level. Slots of the bag,
// -1: off.
#define AUTO_REFINE_STATE(ROW)                                                    \
  ROW(int, getAutoRefineSlot, setAutoRefineSlot, refineSlot, -1)                  \
  ROW(bool, isAutoRefineWaiting, setAutoRefineWaiting, isRefineWaiting, false)    \
  ROW(Ref<Item>, getAutoRefineItem, setAutoRefineItem, refineItem, {}) /* sent */ \
  ROW(int, getAutoGemSlot, setAutoGemSlot, gemSlot, -1)                           \
  ROW(int, getAutoGemStartLevel, setAutoGemStartLevel, gemStartLevel, -1)         \
  ROW(std::int64_t, getAutoGemNextTime, setAutoGemNextTime, gemNextTime, 0) /* ms */
AUTO_REFINE_STATE(TAB_DECLARE)
int getRefineLevel(const Item& item);       // -1: it hasn't been transferred yet
std::string refinePrice(const Item& item);  // of the next attempt, in words; "": there is none
void stopAutoRefine(const std::string& why);
void stopAutoGemRefine(const std::string& why);

// What the menu of an item switches.
void toggleUse(const Value& item);
template <bool toSell>
void toggleMark(const Value& item);  // to be sold, or dropped
void transferOnce(const Value& item);
void toggleRefine(const Value& item);
void toggleGemRefine(const Value& gem);

// One attempt each; item_refining.cpp has the others.
void refineStep(const Ref<Item>& item);
void gemStep(const Ref<Item>& gem);
}  // namespace GameScr
