// Changes of the own character's bag, box, equipment and money.
#include <algorithm>

#include "auto/craft/item_refining.h"
#include "base/text.h"
#include "game/character/UiNotice.h"
#include "game/character/bag_commands.h"
#include "game/character/item_moves.h"
#include "game/goods/trade.h"
#include "game/workshop/order.h"
#include "game/workshop/staging.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "panel/items/receive_notices.h"
#include "panel/soft_keys.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/readers.h"

namespace {
// The count may be missing at the end of the message; then it is 1.
int readCount(myReader& in) { return in.available() >= 2 ? in.readUnsignedShort() : 1; }

// With a trade panel open, the name goes to addTradeReceived() and no system message follows.
// Otherwise the message is skipped for kinds that announce themselves and while notices aren't
// allowed. markNotice() runs in each of these cases, so it must stay ahead of the returns.
void tellReceived(const ItemTemplate& kind) {
  UiNotice::markNotice();
  if (GameScr::getIsTradePanel()) return GameScr::addTradeReceived(kind.name);
  if (kind.type == ItemType::announcesItself || !GameScr::allowReceiveNotice()) return;
  InfoMe::showSystemMessage(text(mResources::youReceive, " ", kind.name));
}

// Reads an item of the bag or the box. Null for an empty slot.
Ref<Item> readItem(myReader& in, int uiKind, int index) {
  auto item = readSlot(in, uiKind, index);
  if (!item) return nullptr;
  item->isLock = in.readBoolean();
  // The upgrade byte is in the message for these kinds alone. Reading it for another kind, or
  // leaving it out here, would shift the fields that follow by one byte.
  if (item->isWearable() || item->isKind34()) item->upgrade = in.readByte();
  item->hasExpiry = in.readBoolean();
  // Just the last item of a message can leave its count out: if more bytes follow, readCount()
  // takes the next two as the count.
  item->quantity = readCount(in);
  return item;
}

void onCount(Message& m) {
  const int slot = m.reader().readUnsignedByte();
  // The range is checked before the lookup, so a bag of 30 slots rejects slot 30 in the same way
  // as an empty slot: with an exception.
  const auto item = slot < Char::ownChar()->bag.size() ? GameScr::slotFromServer(slot) : nullptr;
  if (!item) throw std::runtime_error(text("Cập nhật số lượng ở ô túi trống: ", slot));
  // This is the new total, whereas onMoreOfItem() adds to the old one.
  item->quantity = m.reader().readUnsignedShort();
}

void onNewItem(Message& m) {
  const int slot = m.reader().readUnsignedByte();
  if (slot >= Char::ownChar()->bag.size()) throw std::runtime_error(text("Ô túi nhận vật phẩm không hợp lệ: ", slot));
  const auto item = readItem(m.reader(), Item::BAG, slot);
  GameScr::addReceivedItem(slot, item);
  tellReceived(*item->template_);
}

void onMoreOfItem(Message& m) {
  // The two declarations run from left to right, so the slot is read before the count, as the
  // message has them.
  const int slot = m.reader().readUnsignedByte(), count = readCount(m.reader());
  const auto item = GameScr::findOwnItem(slot);  // not slotFromServer(), which would take the item out of an open panel
  if (!item) throw std::runtime_error(text("Cộng dồn vật phẩm ở ô túi trống: ", slot));
  item->quantity += count;
  tellReceived(*item->template_);
}

void onRemoved(Message& m) {
  // slotFromServer() gives a reference to the slot, so assigning null here empties the slot
  // itself.
  GameScr::slotFromServer(m.reader().readUnsignedByte()) = nullptr;
  runEvent(Moment::ItemLost);
}

void onPutOn(Message& m) {
  const int slot = m.reader().readUnsignedByte();
  const auto own = Char::ownChar();
  // The kind is checked while the item is still in its bag slot, before equipFromBag() deals with
  // it.
  if (GameScr::slotFromServer(slot)->template_->type == ItemType::opensPanel) InfoDlg::hide();
  GameScr::equipFromBag(slot);
  // Takes its values from the same message, so it has to run before the two regeneration values
  // are read.
  own->readSpeedMaxHpMp(m);
  own->hpRegen = m.reader().readShort();
  own->mpRegen = m.reader().readShort();
  GameScr::updateSoftKeys();
}

// The message carries balances rather than a price: yen and gold bars are overwritten, not
// reduced.
void onBought(Message& m) {
  const auto own = Char::ownChar();
  readOwnXu(m.reader());
  own->yen = m.reader().readInt();
  own->goldBars = m.reader().readInt();
}

// Works on the slot itself, not on a copy of the reference, so that a used-up item leaves the
// slot. Taking 2 from 5 keeps the item with 3; taking 2 from 2, or 3 from 2, empties the slot and
// reports the loss.
void takeFrom(Ref<Item>& item, int count) {
  item->quantity -= count;
  if (item->quantity > 0) return;
  item = nullptr;
  runEvent(Moment::ItemLost);
}

void onSold(Message& m) {
  const int slot = m.reader().readUnsignedByte();
  // The yen balance lies between the slot and the count in the message, so it must be read before
  // readCount() runs.
  Char::ownChar()->yen = m.reader().readInt();
  takeFrom(GameScr::slotFromServer(slot), readCount(m.reader()));
}

void onUsed(Message& m) {
  auto& item = GameScr::slotFromServer(m.reader().readUnsignedByte());
  // Has to come before takeFrom(), which may set this slot to null; the item's kind couldn't be
  // read after that.
  if (item->template_->type == ItemType::opensPanel) InfoDlg::hide();
  takeFrom(item, readCount(m.reader()));
}

void onBox(Message& m) {
  const auto own = Char::ownChar();
  own->storedCoins = m.reader().readInt();
  const int size = m.reader().readUnsignedByte();
  own->box = Array<Ref<Item>>(std::max(1, size));  // an empty array means that the box hasn't arrived yet
  for (int i = 0; i < size; i++) own->box[i] = readItem(m.reader(), Item::BOX, i);
}

void onTransferred(Message& m) {
  const auto item = GameScr::slotFromServer(m.reader().readUnsignedByte());
  item->upgrade = m.reader().readByte();
  item->clearExpiry();
}

// ---- A larger bag, and slots that the server empties
void onBagEnlarged(Message& m) {
  auto& bag = Char::ownChar()->bag;
  const int size = m.reader().readUnsignedByte();
  // A smaller size would make the copy below write past the end of the new array. An equal size
  // passes.
  if (size < bag.size()) throw OutOfRange();
  Array<Ref<Item>> larger(size);
  std::copy(bag.begin(), bag.end(), larger.begin());
  bag = larger;
  // The slot number is looked up after the bag has been replaced, so the slot is emptied in the
  // enlarged bag and not in the old array.
  GameScr::slotFromServer(m.reader().readUnsignedByte()) = nullptr;
  InfoMe::showSystemMessage(text(mResources::bagExtended, " ", size, " ô"));
}

// The template argument is a pointer to the member of Char that holds the slots, so one handler
// serves both the body and the box. The table below picks the member.
template <auto list>
void onSlotEmptied(Message& m) {
  ((*Char::ownChar()).*list)[m.reader().readUnsignedByte()] = nullptr;
}

// UseItem leads to onPutOn(), which equips, while ItemUsed leads to onUsed(), which lowers a
// quantity. The inner function for SortBag holds the message by reference, so it may run only
// while the message still exists.
const Incoming rows({{Cmd::ItemCount, onCount},
                     {Cmd::NewItem, onNewItem},
                     {Cmd::MoreOfItem, onMoreOfItem},
                     {Cmd::ItemRemoved, onRemoved},
                     {Cmd::UseItem, onPutOn},
                     {Cmd::Buy, onBought},
                     {Cmd::Sell, onSold},
                     {Cmd::BodyToBag, GameScr::itemBodyToBag},
                     {Cmd::BoxToBag, GameScr::itemBoxToBag},
                     {Cmd::BagToBox, GameScr::itemBagToBox},
                     {Cmd::ItemUsed, onUsed},
                     {Cmd::Box, onBox},
                     {Cmd::MountToBag, GameScr::itemMonToBag},
                     {Cmd::Transfer, onTransferred},
                     {Cmd::SortBag, [](Message& m) { GameScr::keepRefiningAfter([&] { GameScr::showSortedBag(m); }); }},
                     {Cmd::SortBox, GameScr::boxSort},
                     {Cmd::BagEnlarged, onBagEnlarged},
                     {Cmd::BodySlotEmptied, onSlotEmptied<&Char::body>},
                     {Cmd::BoxSlotEmptied, onSlotEmptied<&Char::box>}});
}  // namespace
