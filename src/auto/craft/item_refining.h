#pragma once
// Repeated refining that the player switches on in the menu of an item: of equipment, level by level, or of a gem until
// it gains a level. Sends one request, waits for its result, then sends the next. For the current account. Ends with a
// lost connection, because the bag is then loaded again.
#include <cstdint>
#include <functional>
#include <string>

#include "tabs/tab.h"

class Item;
class Value;

namespace GameScr {
// Slots are indexes of the bag; -1: off.
#define ITEM_REFINING_STATE(ROW)                           \
  ROW(int, getAutoRefineSlot, setAutoRefineSlot, slot, -1) \
  ROW(int, getAutoGemSlot, setAutoGemSlot, gemSlot, -1)    \
  ROW(std::int64_t, getAutoGemNextTime, setAutoGemNextTime, nextGemAt, 0) /* ms */
ITEM_REFINING_STATE(TAB_DECLARE)

// Commands in the menu of an item: start the refining, or stop it.
void toggleRefine(const Value& item);
void toggleGemRefine(const Value& gem);

// Calls sort(), which moves the items of the bag to other slots. The refining then goes on with the same items.
void keepRefiningAfter(const std::function<void()>& sort);

int getRefineLevel(const Item& item);  // -1: can't be refined before it has been transferred ("dịch chuyển")
}  // namespace GameScr
