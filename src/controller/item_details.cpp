// The details of items, after the client has requested them: items of the player and of the clan, in shops, on the
// market, in a trade, and those that another player wears.
#include <algorithm>

#include "game/character/char_panel.h"
#include "game/goods/market.h"
#include "game/shop/shop_goods.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/panel_state.h"
#include "platform/Image.h"
#include "platform/KavroUtil.h"
#include "requests/commands.h"
#include "social/Clan.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"
#include "world/readers.h"

namespace {
constexpr int firstMountSlot = 40;
constexpr int optionBytes = 5;

// Reads options until the message ends.
Ref<MyVector<ItemOption>> readLastOptions(myReader& in) {
  auto options = make<MyVector<ItemOption>>();
  while (in.available() >= optionBytes) options->addElement(readItemOption(in));
  return options;
}

Ref<Item> wornBy(const Char& c, int slot) {
  if (slot < c.body.size()) return c.body[slot];
  const int mount = slot - firstMountSlot;
  return mount >= 0 && mount < c.mountSlots.size() ? c.mountSlots[mount] : nullptr;
}

// Reads the details of an item that another player wears. Ignores them if the player looks at the own character by now,
// because its slots have the same numbers.
void onViewedItem(Message& m) {
  auto& in = m.reader();
  const int slot = in.readUnsignedByte();
  auto viewed = GameScr::getViewedChar();
  auto item = viewed && !viewed->isOwn ? wornBy(*viewed, slot) : nullptr;
  if (!item) return;
  const auto expires = in.readLong();
  const int sellPrice = in.readInt(), tier = in.readByte();
  if (in.available() % optionBytes != 0) throw std::runtime_error("Invalid player item option payload");
  item->options = readLastOptions(in);
  item->expires = expires == 0 ? -1 : expires;
  item->sellPrice = sellPrice;
  item->tier = tier;
  item->detailsLoaded = true;
  if (slot < viewed->body.size()) viewed->updateItemOptionMarks();
}

void onListedItem(Message& m) {
  auto& in = m.reader();
  const int id = in.readInt();
  const auto listings = GameScr::getMarketItems();
  const auto listing = std::ranges::find_if(listings, [&](auto& l) { return l && l->item && l->item->itemId == id; });
  if (listing == listings.end()) return;
  auto item = (*listing)->item;
  item->uiKind = Item::STALL;
  item->expires = -1;
  item->sellPrice = in.readInt();
  if (!item->isWearable() && !item->isKind34()) return;
  item->upgrade = in.readByte();
  item->tier = in.readByte();
  item->options = readLastOptions(in);
}

// ---- Own items and those of shops
constexpr int firstPictured = 233, lastPictured = 235;

// Finds an item in the clan's storage. If the client isn't waiting for the details of the item with this index, the
// message is about the selected item.
Ref<Item> findInStorage(int index) {
  const auto& items = Char::getClan()->items;
  const auto named = index < items.size() ? items[index] : nullptr;
  const bool isAwaited = named && named->detailsRequestTime != 0 && !named->detailsLoaded;
  return isAwaited ? named : items[GameScr::getItemSelect()];
}

Ref<Item> findItem(int list, int index) {
  switch (list) {
    case Item::BAG: return GameScr::findOwnItem(index);
    case Item::BOX: return Char::ownChar()->box[index];
    case Item::BODY: return Char::ownChar()->body[index];
    case Item::TRADE_OFFER: return GameScr::getTradeOtherItems()[index];
    case Item::CLAN_STORAGE: return findInStorage(index);
    default: return GameScr::shopItemByIndex(list, index);
  }
}

// True if the message contains the prices for buying the item. In the treasure shop, only some servers send prices, and
// the remaining length shows which: without prices, only the options follow, five bytes each, and perhaps one byte for
// the tier.
bool hasPrices(const myReader& in, const Item& item) {
  constexpr int treasures = 35;
  return item.showsOptionRange() || item.isUiKind7Or9() ||
         (item.uiKind == treasures && in.available() % optionBytes > 1);
}

void readPrices(myReader& in, Item& item) {
  if (item.isUiKind3To5Or39()) item.sellPrice = in.readInt();
  if (!hasPrices(in, item)) return;
  for (int* price : {&item.buyPriceXu, &item.buyPriceYen, &item.buyPriceLuong}) *price = in.readInt();
}

void onItem(Message& m) {
  auto& in = m.reader();
  const int list = in.readByte(), index = in.readUnsignedByte();
  const auto item = findItem(list, index);
  if (!item) return;
  item->expires = in.readLong();
  readPrices(in, *item);
  const int id = item->template_->templateId;
  if (item->isWearable() || item->isKind29To33() || item->isKind34()) {
    item->tier = in.readByte();
    item->options = readLastOptions(in);
  } else if (id >= firstPictured && id <= lastPictured) {
    item->customImage = Image::fromBytes(readByteArray(m));
  }
  item->detailsLoaded = true;
  if (list == Item::BODY) Char::ownChar()->updateItemOptionMarks();
}

const Incoming rows({{Cmd::ItemDetails, onItem}, {Cmd::ViewedItem, onViewedItem}, {Cmd::StallEntry, onListedItem}});
}  // namespace
