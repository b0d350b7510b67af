#pragma once
// Values of the current account's character that aren't in Char: the protection of the account, the secret task and a
// setting for clan requests. Also counts the items of a kind in the bag.
#include "tabs/tab.h"

namespace GameScr {
#define OWN_STATE(ROW)                                                                                                 \
  ROW(int, accountLockState, setAccountLockState, accountLock, 0) /* protection: 0 off, 1 locked, 2 unlocked */        \
  ROW(bool, getAllowClanRequests, setAllowClanRequests, clanRequests, false) /* requests to join the clan are shown */ \
  ROW(int, getHiddenQuestStep, setHiddenQuestStep, hiddenQuest, 0)           /* 1 to 8; below 1: no secret task */
OWN_STATE(TAB_DECLARE)

int hpPotionCount();  // number in the bag
int mpPotionCount();
int getFlipsLeft();  // number of tickets for the card game in the bag
int countInBag(int itemTemplate);
}  // namespace GameScr
