#pragma once
// The trade between the character of the current account and another player: what each offers, and how far they have
// agreed.
#include <cstdint>
#include <string>

#include "panel/items/items.h"
#include "tabs/tab.h"

class ServicePanel;
class myReader;

namespace GameScr {
#define TRADE_STATE(ROW)                                                                                               \
  ROW(std::string, getTradePartnerName, setTradePartnerName, partner, "")                                              \
  ROW(int, getTradeMyState, setTradeMyState, myState, 0) /* 0 choosing, 1 locked, 2 agreed */                          \
  ROW(int, getTradeOtherState, setTradeOtherState, otherState, 0)                                                      \
  ROW(int, getTradeMyXu, setTradeMyXu, myXu, 0) /* already taken from the character's xu */                            \
  ROW(int, getTradeOtherXu, setTradeOtherXu, otherXu, 0)                                                               \
  ROW(std::int64_t, getTradeDeadline, setTradeDeadline, deadline, 0)        /* earliest time to agree, s since 1970 */ \
  ROW(GameScr::Items, getTradeAgreedItems, setTradeAgreedItems, agreed, {}) /* own items when the player agreed */     \
  ROW(std::string, getTradeReceivedText, setTradeReceivedText, received, "")
TRADE_STATE(TAB_DECLARE)
constexpr int agreeAfter = 5;  // seconds after both players have locked their offers, so that nobody agrees by accident

extern const ServicePanel tradePanel;
bool getIsTradePanel();
void openTrade();
void cancelTrade();       // called when the panel closes
void showExchangeWait();  // shows "please wait" if both players have agreed
void addTradeReceived(const std::string& what);
}  // namespace GameScr

// Reads how many xu the character of the current account has. The server's number includes the xu that the character
// offers in a trade; they are subtracted.
void readOwnXu(myReader& in);
