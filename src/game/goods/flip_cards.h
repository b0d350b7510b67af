#pragma once
// The running TAB's game of nine cards: what lay under them at the last turn. The board itself is getFlipCardItems.
#include "base/array.h"
#include "tabs/tab.h"

namespace GameScr {
using CardAmounts = Array<int>;  // yên that each card could have brought, for show

#define FLIP_CARD_STATE(ROW)                                                          \
  ROW(int, getFlippedCard, setFlippedCard, card, 0)    /* picked last */              \
  ROW(std::int64_t, getFlipTime, setFlipTime, time, 0) /* ms */                       \
  ROW(int, getFlipGain, setFlipGain, gain, 0)          /* yên since the last turn */ \
  ROW(CardAmounts, getFlipCardAmounts, setFlipCardAmounts, amounts, {})
FLIP_CARD_STATE(TAB_DECLARE)
void turnCard();  // the selected one; after it, the next game
}  // namespace GameScr
