#pragma once
// The focus of the current account's character: the selected monster, player, NPC or item, on which the attack key
// acts. It is in Char::mobFocus, charFocus, npcFocus or itemFocus.
#include "tabs/tab.h"

class Char;
class Npc;

namespace GameScr {
// The remembered character is the one chosen in the panel "players in this map" (players_panel.cpp), or the opponent in
// a duel; -1: none. It gets the focus again whenever it is in view, until it leaves the map or the player taps
// something else.
#define FOCUS_STATE(ROW)                                                                                          \
  ROW(bool, isFocusLocked, setFocusLocked, isLocked, false) /* chosen by the player: kept while it is in sight */ \
  ROW(int, getRememberedCharId, setRememberedCharId, rememberedCharId, -1)
FOCUS_STATE(TAB_DECLARE)

void nextFocus();  // selects the next target in sight; if an attack is running, waits until it is over
// Selects the nearest target, unless the player has chosen one. Call once a tick. True: it has looked for a target.
bool updateAutoFocus();
bool isWarMap();  // factions or clans fight each other on the current map
void clearFocus();
void clearNpcFocus();                 // also ends what the NPC says
void selectNpc(const Ref<Npc>& npc);  // menus that the server sends next belong to this NPC

void focusPlayer(const Ref<Char>& player);  // puts the player into focus, in place of anything else
void applyCharFocus();                      // puts the remembered character into focus; call once a tick
// True if the setting "hide players" keeps this player from being selected in the world. Clones, and players whom the
// selected skill may hit, can still be selected.
bool isHidden(Char& player);
}  // namespace GameScr
