#pragma once
// What can be done with the own bag. Every command carries its item.
#include "base/ref.h"

class Item;
class Message;
class Value;

namespace GameScr {
void openItemMenu(const Value& item);
void useFromBag(const Value& item);
void sortBag();
void showSortedBag(Message& m);                    // what is selected stays selected where it lies now
void putNewItem(int slot, const Ref<Item>& item);  // never under the cursor
}  // namespace GameScr
