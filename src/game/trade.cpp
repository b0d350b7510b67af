/*
 * Opens the trade panel when a message of type 37 names the partner, and keeps the trade's state
 * per tab in State, built from the TRADE_STATE list.
 */
#include "game/trade.h"

#include "game/GameScr.h"
#include "game/goods_state.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "game/soft_keys.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "world/Char.h"

namespace {
constexpr int offerSlots = 12, closeAction = 11021;

struct State {
  TRADE_STATE(TAB_FIELD)
};

void onTradeStart(Message& m) {
  const auto partner = m.reader().readUTF();
  GameScr::openTrade();
  // Comes after openTrade, which replaces the whole State and would wipe what was set before.
  GameScr::setTradePartnerName(partner);
}

const Incoming rows(Family::Main, {{37, onTradeStart}});
}  // namespace

namespace GameScr {
TRADE_STATE(TAB_DEFINE)

void openTrade() {
  closeAllPanels();
  tab<State>() = {};
  setTradeMyItems(Items(offerSlots));
  setTradeOtherItems(Items(offerSlots));
  setIsTradePanel(true);
  setPanelTab(0);
  setPopupSize(175, 200);
  instance()->right = softKey(closeAction);
}

// Coins already offered are left out: a balance of 1000 with 300 offered leaves 700.
void setOwnXu(int balance) { Char::ownChar()->coins = balance - getTradeMyXu(); }
}  // namespace GameScr
