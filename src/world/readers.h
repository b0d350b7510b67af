#pragma once
// Reads data that has the same form in several messages.
#include "base/ref.h"
#include "platform/myReader.h"

class Item;
class ItemOption;
class Message;
template <class T>
class MyVector;

Bytes readByteArray(Message& m);  // four bytes for the length, then the bytes

// ---- Items. The values after the template id, and their order, differ from message to message.
// Reads the template id of the item in a slot and creates the item. Null for an empty slot. If the client doesn't know
// the template, template_ is null. uiKind and index: the item's place.
Ref<Item> readSlot(myReader& in, int uiKind, int index);
// Reads an item with all its details, as lists of goods and rewards contain it: template id, upgrade, lock, expiry,
// tier, options, quantity. Null if the client doesn't know the template; all values are read even then.
Ref<Item> readDetailedItem(myReader& in);

Ref<ItemOption> readItemOption(myReader& in);
Ref<MyVector<ItemOption>> readItemOptions(myReader& in);  // their number, then the options; null if there are none
