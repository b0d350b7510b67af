#pragma once
// touchWorld() handles taps on the world, for the shown account. The first tap on a player, monster, NPC or item puts
// it into focus. A second tap attacks it, talks to it or picks it up. The other functions are for the current account.
#include "base/ref.h"

class Char;

namespace GameScr {
void touchWorld();
void focusPlayer(const Ref<Char>& player);  // puts the player into focus, in place of anything else
// True if the setting "hide players" keeps this player from being selected in the world. Clones, and players whom the
// selected skill may hit, can still be selected.
bool isHidden(Char& player);

// The id of the player chosen in the list of players in the map, or of the opponent in a duel; -1: none. That player
// gets the focus again whenever it is in view, until it leaves the map or the player taps something else.
int getRememberedCharId();
void setRememberedCharId(int charId);
void applyCharFocus();  // call once a tick
}  // namespace GameScr
