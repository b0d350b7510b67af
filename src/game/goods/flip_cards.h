#pragma once
// The game of nine cards, for the current account: the card that was turned last, and what is under each card.
#include "base/array.h"
#include "tabs/tab.h"

namespace GameScr {
using CardBoard = Array<int>;
using CardAmounts = Array<int>;  // yên shown under the cards that weren't turned; made up by the client

#define FLIP_CARD_STATE(ROW)                                                                                     \
  ROW(CardBoard, getFlipCardItems, setFlipCardItems, items, {}) /* 9 item templates; empty: no card is turned */ \
  ROW(int, getFlippedCard, setFlippedCard, card, 0)             /* the card turned last */                       \
  ROW(std::int64_t, getFlipTime, setFlipTime, time, 0)          /* when it was turned, in ms */                  \
  ROW(int, getFlipGain, setFlipGain, gain, 0)                   /* yên won with it: the last yên received */   \
  ROW(CardAmounts, getFlipCardAmounts, setFlipCardAmounts, amounts, {})
FLIP_CARD_STATE(TAB_DECLARE)
bool getIsFlipCardPanel();
void turnCard();  // turns the selected card; if a card is turned already, begins the next game
}  // namespace GameScr
