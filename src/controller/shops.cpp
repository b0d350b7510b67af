// Server messages for shops: their goods, panels that the server opens, and own items that are now on the market.
#include "game/goods/box_panel.h"
#include "game/goods/trade.h"
#include "game/shop/open_shop.h"
#include "game/shop/shop_goods.h"
#include "game/workshop/order.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/Panel.h"
#include "panel/panel_state.h"
#include "panel/soft_keys.h"
#include "platform/mResources.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
void onShop(Message& m) {
  const int type = m.reader().readByte();
  if (!GameScr::findShop(type)) return;
  auto& goods = GameScr::shopItems(type);
  const int count = m.reader().readByte();
  goods = GameScr::Items(count);
  for (auto& slot : goods) {
    auto item = make<Item>();
    item->uiKind = type;
    item->index = m.reader().readUnsignedByte();
    item->template_ = ItemTemplates::getTemplate(m.reader().readShort());
    if (item->template_) slot = item;
  }
  if (count == 0) goods = GameScr::Items(1);  // sold out; an empty list would mean that the goods haven't arrived yet
}

void onTitledPanel(Message& m) {
  const int type = m.reader().readByte();
  const auto title = m.reader().readUTF(), takeOutLabel = m.reader().readUTF();
  GameScr::openShop(type);
  GameScr::setCustomPanelTitle(title);
  GameScr::setCustomTakeOutLabel(takeOutLabel);
  GameScr::updateSoftKeys();
}

// An item of the player is on the market now. Closes the panel only if it still shows this item.
void onOwnListing(Message& m) {
  const int slot = m.reader().readUnsignedByte();
  awaited::slotReceived(slot);
  const auto item = GameScr::findOwnItem(slot);
  readOwnXu(m.reader());
  if (!item) return;
  const bool isShown = item == GameScr::getStallItem();
  GameScr::useUp(item);
  if (isShown) GameScr::closeAllPanels();
  InfoMe::showSystemMessage(mResources::itemSentToStall);
}

const Incoming rows({{Cmd::TitledPanel, onTitledPanel}, {Cmd::Shop, onShop}, {Cmd::SellOnStall, onOwnListing}});
}  // namespace
