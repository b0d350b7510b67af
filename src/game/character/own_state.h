#pragma once
// What Char doesn't contain about the current account and its character: protection, clan requests, the secret task,
// and how many items of a kind are in the bag.
#include "tabs/tab.h"

namespace GameScr {
#define OWN_STATE(ROW)                                                                                                 \
  ROW(int, accountLockState, setAccountLockState, accountLock, 0) /* protection: 0 none, 1 locked, 2 unlocked */       \
  ROW(bool, getAllowClanRequests, setAllowClanRequests, clanRequests, false) /* requests to join the clan are shown */ \
  ROW(int, getHiddenQuestStep, setHiddenQuestStep, hiddenQuest, 0)           /* 1-8, below 1 none */
OWN_STATE(TAB_DECLARE)

int hpPotionCount();  // number in the bag
int mpPotionCount();
int getFlipsLeft();  // number of cards that the player can still turn in the card game
int countInBag(int itemTemplate);
}  // namespace GameScr
