#pragma once
// What several messages carry in the same form.
#include "base/ref.h"
#include "platform/myReader.h"

class Item;
class ItemOption;
class Message;
class VoiceChatData;
template <class T>
class MyVector;

Bytes readByteArray(Message& m);  // as KavroUtil::readByteArrayFrom
Ref<ItemOption> readItemOption(myReader& in);
Ref<MyVector<ItemOption>> readItemOptions(Message& m);  // all that are left; throws when the last one is cut
Ref<Item> readItem(Message& m);                         // null for an unknown kind
Ref<VoiceChatData> readVoiceAttachment(Message& m);     // null: there is none
