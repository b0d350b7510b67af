#pragma once
// The quest menus of NPC 25, which the daily-task and beast-hunt autos answer by themselves. While they do, the player's
// own requests to that NPC are held back.
#include "app/tab.h"

#define QUEST_MENU_STATE(ROW)                                                         \
  ROW(bool, isHandling, setHandling, handling, false)                                 \
  ROW(bool, isAskingMenu, setAskingMenu, askingMenu, false) /* the request is ours */ \
  ROW(bool, isSendingOption, setSendingOption, sendingOption, false)

namespace AutoDeduvevQuest {
constexpr int questNpc = 25;
QUEST_MENU_STATE(TAB_DECLARE)

bool allowsMenuRequest(int npcTemplate);
bool holdsNpcMenu(int npcTemplate);
bool allowsOptionSelect(int npcTemplate);
}  // namespace AutoDeduvevQuest
