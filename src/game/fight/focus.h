#pragma once
// What the character of the current account has selected: a monster, player, NPC or item, which the attack key is for.
// Char keeps it in mobFocus, charFocus, npcFocus and itemFocus.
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
