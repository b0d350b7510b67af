/*
 * Builds items and their options from the bytes of a message. Each function consumes its fields in
 * a fixed order, so the caller can go on reading right behind them. readDetailedItem() leaves the
 * options to readItemOptions(), which calls readItemOption() once for each.
 */
#include "world/readers.h"

#include "base/environment.h"
#include "base/text.h"
#include "net/Message.h"
#include "platform/KavroUtil.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"

Bytes readByteArray(Message& m) { return KavroUtil::readByteArrayFrom(m.reader()); }

Ref<Item> readSlot(myReader& in, int uiKind, int index) {
  const int kind = in.readShort();
  if (kind < 0) return nullptr;
  auto item = make<Item>();
  item->template_ = ItemTemplates::getTemplate(kind);
  item->uiKind = uiKind;
  item->index = index;
  // The item is returned all the same, so the slot counts as filled; callers have to check
  // template_.
  if (!item->template_) logWarning(text("unknown item ", kind));
  return item;
}

Ref<Item> readDetailedItem(myReader& in) {
  auto item = make<Item>();
  item->template_ = ItemTemplates::getTemplate(in.readShort());
  item->upgrade = in.readByte();
  item->isLock = in.readBoolean();
  item->expires = in.readLong();
  item->tier = in.readByte();
  item->options = readItemOptions(in);
  item->quantity = in.readUnsignedShort();
  item->detailsLoaded = true;  // nothing more to ask the server for
  return item->template_ ? item : nullptr;
}

Ref<ItemOption> readItemOption(myReader& in) {
  // Read in a statement of its own, because C++ doesn't fix the order in which the arguments of a
  // call are evaluated.
  const int index = in.readUnsignedByte();
  return make<ItemOption>(index, in.readInt());
}

Ref<MyVector<ItemOption>> readItemOptions(myReader& in) {
  int count = in.readUnsignedByte();
  if (count == 0) return nullptr;
  auto options = make<MyVector<ItemOption>>();
  for (; count > 0; count--) options->addElement(readItemOption(in));
  return options;
}
