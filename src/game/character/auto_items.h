#pragma once
// What the player has told the automatic play to do with items of the running TAB's bag. The menu of an item switches
// it; whoever does it asks here, and puts its own steps into autoItemSteps. All of it ends with the character.
#include <cstdint>

#include "app/tab.h"
#include "base/MyVector.h"

class Item;

namespace GameScr {
// By the number of the item's template. What was used last stands last in the list. Marks to sell and to drop exclude
// each other, and are forgotten once the bag holds no such item.
enum class ItemMark { Use, Sell, Drop };
MyVector<int>& getMarkedToUse();
bool isMarked(int itemTemplate, ItemMark mark);
bool toggleMark(const Ref<Item>& item, ItemMark mark);  // false: refused, nothing has changed
void clearSaleMarks();                                  // to sell and to drop

bool isStillInBag(const Ref<Item>& item);  // asked after a question: the player is told when it isn't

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
int getRefineLevel(const Item& item);  // -1: it hasn't been transferred yet
void stopAutoRefine(const std::string& why);
void stopAutoGemRefine(const std::string& why);

struct AutoItemSteps {
  void (*refine)(const Ref<Item>& item) = [](auto&) {};  // one attempt
  void (*refineGem)(const Ref<Item>& gem) = [](auto&) {};
  void (*forgetQueuedUse)(int itemTemplate) = [](int) {};  // that of automatic play
  void (*cancelRepeatedUse)() = [] {};                     // that of the player
};
inline AutoItemSteps autoItemSteps;
}  // namespace GameScr
