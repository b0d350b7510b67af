// Details of items that were asked for: what another player wears, and what lies on the market.
#include "controller/readers.h"
#include "game/GameScr.h"
#include "game/goods_state.h"
#include "game/panel_state.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/ItemOption.h"

namespace {
constexpr int firstMountSlot = 40;

Ref<Item> wornBy(const Char& c, int slot) {
  if (slot < c.body.size()) return c.body[slot];
  const int mount = slot - firstMountSlot;
  return mount >= 0 && mount < c.mountSlots.size() ? c.mountSlots[mount] : nullptr;
}

void onViewedItem(Message& m) {
  auto& in = m.reader();
  const int slot = in.readUnsignedByte();
  auto viewed = GameScr::getViewedChar();
  auto item = viewed ? wornBy(*viewed, slot) : nullptr;
  if (!item) return;
  const auto expires = in.readLong();
  const int sellPrice = in.readInt(), tier = in.readByte();
  item->options = readItemOptions(m);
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
  item->options = make<MyVector<ItemOption>>();
  while (in.available() >= 5) item->options->addElement(readItemOption(m));
}

const Incoming rows(Family::Main, {{94, onViewedItem}, {104, onListedItem}});
}  // namespace
