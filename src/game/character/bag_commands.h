#pragma once
// Commands for the items in the player's bag. Their parameter is the item.
#include "base/ref.h"

class Item;
class Message;
class Value;

namespace GameScr {
void openItemMenu(const Value& item);
void useFromBag(const Value& item);
void sortBag();
void showSortedBag(Message& m);  // sorts the bag like the server; the cursor follows the selected item
// Puts a received item into the bag; a cursor on that empty slot moves away.
void addReceivedItem(int slot, const Ref<Item>& item);
}  // namespace GameScr
