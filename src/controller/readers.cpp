/*
 * Reads values that several messages share: byte arrays, item options, whole items and voice
 * recordings. Each function leaves the reader behind what it has consumed, so callers can read on
 * from there.
 */
#include "controller/readers.h"

#include "net/Message.h"
#include "platform/KavroUtil.h"
#include "social/VoiceChatData.h"
#include "world/Item.h"
#include "world/ItemOption.h"
#include "world/ItemTemplate.h"

namespace {
// An option is an index of 1 byte and a value of 4.
constexpr int optionBytes = 5, longestVoice = 64000;
}

Bytes readByteArray(Message& m) { return KavroUtil::readByteArrayFrom(m.reader()); }

Ref<ItemOption> readItemOption(myReader& in) {
  const int index = in.readUnsignedByte();
  return make<ItemOption>(index, in.readInt());
}

Ref<MyVector<ItemOption>> readItemOptions(Message& m) {
  // The options fill the rest of the message without a count. 15 bytes give three options, 12
  // bytes throw before anything is read, and none give an empty list.
  if (m.reader().available() % optionBytes != 0) throw std::runtime_error("Invalid player item option payload");
  auto options = make<MyVector<ItemOption>>();
  while (m.reader().available() > 0) options->addElement(readItemOption(m.reader()));
  return options;
}

Ref<Item> readItem(Message& m) {
  auto& in = m.reader();
  auto item = make<Item>();
  item->template_ = ItemTemplates::getTemplate(in.readShort());
  item->uiKind = Item::BAG;
  item->quantity = in.readInt();
  item->isLock = in.readBoolean();
  item->upgrade = in.readByte();
  item->tier = in.readByte();
  item->expires = in.readLong();
  item->sellPrice = in.readInt();
  const int options = in.readUnsignedByte();
  if (options > 0) item->options = make<MyVector<ItemOption>>();
  for (int i = 0; i < options; i++) item->options->addElement(readItemOption(in));
  // An unknown template gives null only after all fields have been read, so the reader stands at
  // the next value.
  return item->template_ ? item : nullptr;
}

Ref<VoiceChatData> readVoiceAttachment(Message& m) {
  auto& in = m.reader();
  // A first byte other than 1 means that there is no recording. The 5 bytes here are codec,
  // duration and length (1 + 2 + 2), which only happens to equal the size of an option.
  if (in.readByte() != 1 || in.available() < optionBytes) return nullptr;
  const int codec = in.readByte(), durationMs = in.readShort(), length = in.readUnsignedShort();
  // Checked before reading: a length of 300 with 200 bytes left gives null.
  if (length < 1 || length > longestVoice || length > in.available()) return nullptr;
  return make<VoiceChatData>(codec, durationMs, in.readBytes(length));
}
