#pragma once
// Reads data that has the same form in several messages.
#include "base/ref.h"
#include "platform/myReader.h"

class Item;
class ItemOption;
class Message;
class VoiceChatData;
template <class T>
class MyVector;

Bytes readByteArray(Message& m);  // four bytes for the length, then the bytes
Ref<ItemOption> readItemOption(myReader& in);
// Reads until the message ends; throws if the last option is incomplete.
Ref<MyVector<ItemOption>> readItemOptions(Message& m);
Ref<Item> readItem(Message& m);                      // null if the kind of item is unknown
Ref<VoiceChatData> readVoiceAttachment(Message& m);  // null if there is none
