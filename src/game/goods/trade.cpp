#include "game/goods/trade.h"

#include "base/text.h"
#include "game/workshop/staged_items.h"
#include "game/workshop/staging.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "panel/items/receive_notices.h"
#include "panel/service_panel.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "social/TinNhan.h"
#include "social/messages/message_input.h"
#include "ui/InfoMe.h"
#include "ui/TField.h"
#include "ui/canvas_dialogs.h"
#include "ui/canvas_input.h"
#include "world/characters/Char.h"
#include "world/effects/hit_effects.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
constexpr int offerSlots = 12;

struct State {
  TRADE_STATE(TAB_FIELD)
};

void onTradeStart(Message& m) {
  const auto partner = m.reader().readUTF();
  GameScr::openTrade();
  GameScr::setTradePartnerName(partner);
}

// ---- The partner's offer and agreement, and the end of the trade
enum Step { Locked = 1, Agreed };

Ref<Item> readOffered(myReader& in, int index) {
  auto item = make<Item>();
  item->uiKind = Item::BAG;  // so that its details include the price, as in the bag
  item->index = index;
  item->template_ = ItemTemplates::getTemplate(in.readShort());
  if (item->isWearable() || item->isKind34()) item->upgrade = in.readByte();
  item->hasExpiry = in.readBoolean();
  item->quantity = in.readUnsignedShort();
  return item;
}

void onOffer(Message& m) {
  GameScr::setTradeOtherState(Locked);
  GameScr::setTradeOtherXu(m.reader().readInt());
  GameScr::Items offer(offerSlots);
  const int count = m.reader().readByte();
  for (int i = 0; i < count; i++)
    if (auto item = readOffered(m.reader(), i); i < offerSlots) offer[i] = item;
  GameScr::setTradeOtherItems(offer);
  if (GameScr::getTradeMyState() == Locked)
    GameScr::setTradeDeadline(mSystem::currentTimeMillis() / 1000 + GameScr::agreeAfter);
}

void onAgreed(Message&) {
  GameScr::setTradeOtherState(Agreed);
  GameScr::showExchangeWait();
}

void receiveXu(int xu) {
  if (xu <= 0) return;
  const auto own = Char::ownChar();
  GameScr::addTradeReceived(text(KavroUtil::groupDigits(xu), " ", mResources::xu));
  GameScr::startFlyText(text("+", xu), own->getX(), own->getY() - own->height - 10, 0, -2, mFont::FLY_TEXT_4);
}

// If the player has closed the panel after agreeing, the offered items are in the bag again. The server has traded
// them, so remove them.
void removeTradedItems() {
  for (auto& item : GameScr::getTradeAgreedItems())
    if (GameScr::isInBag(item)) Char::ownChar()->bag[item->index] = nullptr;
}

void onDone(Message& m) {
  removeTradedItems();
  GameScr::setTradeMyItems({});
  GameScr::setTradeOtherItems({});
  receiveXu(GameScr::getTradeOtherXu());
  const auto received = GameScr::getTradeReceivedText();
  GameScr::setTradeMyXu(0);
  GameScr::setTradeOtherXu(0);
  GameScr::closeAllPanels();
  readOwnXu(m.reader());
  InfoDlg::hide();
  if (received.empty()) InfoMe::showSystemMessage(mResources::tradeDone);
  else if (!GameScr::getHideReceiveNotice()) InfoMe::showSystemMessage(text(mResources::youReceive, " ", received));
}

const Incoming rows({{Cmd::TradeStart, onTradeStart},
                     {Cmd::TradeOffer, onOffer},
                     {Cmd::TradeAgreed, onAgreed},
                     {Cmd::TradeDone, onDone}});
}  // namespace

namespace GameScr {
TRADE_STATE(TAB_DEFINE)

void openTrade() {
  // Close the messages window, which would hide the trade, but not while the player is typing a message.
  if (getIsTinNhanPanel() && TinNhan::GetTextField().text.empty()) TinNhan::Close();
  tradePanel.open();
  GameCanvas::endQuestionsOfPlace();  // open questions are about an earlier trade or a shop
  tab<State>() = {};
  setTradeMyItems(Items(offerSlots));
  setTradeOtherItems(Items(offerSlots));
  GameCanvas::ignoreEarlyEnter();
}

void cancelTrade() {
  returnStagedItems();
  setTradeOtherItems(Items(getTradeOtherItems().size()));
  setTradeMyState(0);
  setTradeOtherState(0);
  if (!Session_ME::isCurrentConnected()) return;  // the trade has ended with the connection
  InfoDlg::hide();
  Service::GetCurrent()->cancelTrade();
}

void showExchangeWait() {
  if (getTradeMyState() >= Agreed && getTradeOtherState() >= Agreed) InfoDlg::showWait(mResources::pleaseWait);
}

void addTradeReceived(const std::string& what) {
  auto& received = tab<State>().received;
  received += (received.empty() ? "" : ", ") + what;
}
}  // namespace GameScr

void readOwnXu(myReader& in) { Char::ownChar()->coins = in.readInt() - GameScr::getTradeMyXu(); }
