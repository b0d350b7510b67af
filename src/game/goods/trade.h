#pragma once
// The trade between the running TAB's character and another player: what each offers, and how far they have agreed.
#include <cstdint>
#include <string>

#include "game/goods/goods_state.h"
#include "tabs/tab.h"

namespace GameScr {
#define TRADE_STATE(ROW)                                                                                            \
  ROW(std::string, getTradePartnerName, setTradePartnerName, partner, "")                                           \
  ROW(int, getTradeMyState, setTradeMyState, myState, 0)                                                            \
  ROW(int, getTradeOtherState, setTradeOtherState, otherState, 0)                                                   \
  ROW(int, getTradeMyXu, setTradeMyXu, myXu, 0) /* no longer in the purse; comes back when the panel closes */      \
  ROW(int, getTradeOtherXu, setTradeOtherXu, otherXu, 0)                                                            \
  ROW(std::int64_t, getTradeDeadline, setTradeDeadline, deadline, 0) /* seconds since 1970: agree from then on */   \
  ROW(GameScr::Items, getTradeAgreedItems, setTradeAgreedItems, agreed, {}) /* given also by who leaves too late */ \
  ROW(std::string, getTradeReceivedText, setTradeReceivedText, received, "")
TRADE_STATE(TAB_DECLARE)
constexpr int agreeAfter = 5;  // seconds: nobody agrees by a slip of the finger

void openTrade();
void awaitExchange();  // once both have agreed
void addTradeReceived(const std::string& what);
void setOwnXu(int balance);  // as the server has it: what is on offer belongs to it
}  // namespace GameScr
