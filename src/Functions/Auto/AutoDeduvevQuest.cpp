/*
 * Keeps three flags per tab: while the auto handles the quest NPC, a menu request or option passes
 * only if flagged as its own.
 */
#include "Functions/Auto/AutoDeduvevQuest.h"

namespace {
struct State {
  QUEST_MENU_STATE(TAB_FIELD)
};
}  // namespace

namespace AutoDeduvevQuest {
QUEST_MENU_STATE(TAB_DEFINE)

bool holdsNpcMenu(int npcTemplate) { return npcTemplate == questNpc && isHandling(); }
bool allowsMenuRequest(int npcTemplate) { return !holdsNpcMenu(npcTemplate) || isAskingMenu(); }
bool allowsOptionSelect(int npcTemplate) { return !holdsNpcMenu(npcTemplate) || isSendingOption(); }
}  // namespace AutoDeduvevQuest
