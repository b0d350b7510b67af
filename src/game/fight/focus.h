#pragma once
// The focus of the current account's character: the selected monster, player, NPC or item, on which the attack key
// acts. It is in Char::mobFocus, charFocus, npcFocus or itemFocus.
#include "tabs/tab.h"

class Npc;

namespace GameScr {
#define FOCUS_STATE(ROW) \
  ROW(bool, isFocusLocked, setFocusLocked, isLocked, false) /* chosen by the player: kept while it is in sight */
FOCUS_STATE(TAB_DECLARE)

void nextFocus();        // selects the next target in sight; if an attack is running, waits until it is over
void updateAutoFocus();  // selects the nearest target, unless the player has chosen one; call once a tick
void clearFocus();
void clearNpcFocus();                 // also ends what the NPC says
void selectNpc(const Ref<Npc>& npc);  // menus that the server sends next belong to this NPC
}  // namespace GameScr
