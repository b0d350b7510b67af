// Items on the ground: dropped, picked up, removed.
#include "base/base.h"
#include "base/math.h"
#include "game/workshop/order.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/items/receive_notices.h"
#include "platform/Image.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "ui/InfoMe.h"
#include "world/SmallImage.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemMap.h"
#include "world/items/ItemTemplate.h"
#include "world/readers.h"

namespace {
// Keeps the list of items on the ground, held by GameScr, in step with the server. Drops and
// placed things are added to it, and later messages find their item by id through
// readGroundItem(). A removal takes the item off the list at once, while a pick-up sends it flying
// to the character and leaves it in the list. The own character's pick-up may also add yen, and
// its drop empties the bag slot.
constexpr int money = 19, taskItem = 25;
constexpr int silentTemplate = 238;
constexpr int handHeight = 10;

// Finds the item that a message is about. Skips items that still fly to the character that has picked them up: the
// server has removed them already and may use their ids again.
Ref<ItemMap> readGroundItem(Message& m) {
  const int id = m.reader().readShort();
  for (auto& item : GameScr::getItemMaps())
    if (item->itemMapId == id && item->status != ItemMap::PICKED) return item;
  return nullptr;
}

// Aims a little above the character's position: for one at (100, 200) the target is (100, 190).
void flyTo(ItemMap& item, const Char& c) { item.flyTo(c.getX(), c.getY() - handHeight); }

void onGone(Message& m) {
  if (const auto item = readGroundItem(m)) GameScr::getItemMaps().removeElement(item);
}

void readGain(myReader& in, const ItemTemplate& kind) {
  // A function rather than a value, so that allowReceiveNotice() is asked only for the two types
  // below, and not for the silent template.
  const auto isAnnounced = [&] { return kind.templateId != silentTemplate && GameScr::allowReceiveNotice(); };
  if (kind.type == money) {
    // The amount is in the message for money alone. It is added before the notice is considered,
    // so a gain that isn't announced still counts.
    const int amount = in.readUnsignedShort();
    addTo(Char::ownChar()->yen, amount);
    if (isAnnounced()) InfoMe::showGain(text(mResources::youReceive, " ", amount, " ", mResources::yen));
  } else if (kind.type == taskItem && isAnnounced()) {
    InfoMe::showGain(text(mResources::youReceive, " ", kind.name), mFont::style11);
  }
}

void onPickedByOwn(Message& m) {
  const auto own = Char::ownChar();
  // Cleared before the lookup, so the focus goes even if the item is no longer known here.
  own->itemFocus = nullptr;
  const auto item = readGroundItem(m);
  if (!item) return;
  flyTo(*item, *own);
  readGain(m.reader(), *item->template_);
}

void onPickedByPlayer(Message& m) {
  const auto item = readGroundItem(m);
  if (!item) return;
  const auto player = readPlayer(m);
  if (!player) return;
  flyTo(*item, *player);
  const int away = item->getX() - player->getX();
  // Turns the player towards the item: with the item at x 90 and the player at 100, away is -10
  // and dir becomes -1. At the same x the player keeps facing as before.
  if (away != 0) player->dir = away < 0 ? -1 : 1;
}

// Reads the target coordinates itself, so the caller must have read everything that stands before
// them in the message. The character's position is passed on as the starting point.
void drop(myReader& in, const Char& from, int id, int kind) {
  const int x = in.readShort(), y = in.readShort();
  GameScr::getItemMaps().addElement(make<ItemMap>(id, kind, from.getX(), from.getY(), x, y));
}

void onDroppedByOwn(Message& m) {
  auto& in = m.reader();
  const auto own = Char::ownChar();
  const int index = in.readUnsignedByte();
  auto& slot = GameScr::slotFromServer(index);
  const int id = in.readShort();
  // The message has no template id, so the kind comes from the item in the bag. The slot may
  // therefore be emptied only afterwards.
  drop(in, *own, id, slot->template_->templateId);
  // Relies on drop() having just appended the new item at the end of the list.
  GameScr::getItemMaps().lastElement()->isDroppedByOwnChar = true;
  slot = nullptr;
  runEvent(Moment::ItemLost);
}

void onDroppedByPlayer(Message& m) {
  const auto player = readPlayer(m);
  if (!player) return;
  const int id = m.reader().readShort(), kind = m.reader().readShort();
  drop(m.reader(), *player, id, kind);
}

void onPlaced(Message& m) {
  auto& in = m.reader();
  const int id = in.readShort(), kind = in.readShort(), x = in.readShort(), y = in.readShort();
  auto item = make<ItemMap>(id, kind, x, y);
  GameScr::getItemMaps().addElement(item);
  // The image bytes come last in the message. The item is already listed by then, so it stays on
  // the ground without this image if reading them throws.
  item->image = Image::fromBytes(readByteArray(m));
}

const Incoming rows({{Cmd::ThingGone, onGone},
                     {Cmd::PickUp, onPickedByOwn},
                     {Cmd::PickedUpByPlayer, onPickedByPlayer},
                     {Cmd::Drop, onDroppedByOwn},
                     {Cmd::DroppedByPlayer, onDroppedByPlayer},
                     {Cmd::ThingPlaced, onPlaced}});
}  // namespace
