#pragma once
// Taps on the world, for the shown account. The first tap puts a player, monster, NPC or item into focus. A tap on the
// one in focus attacks it, talks to it or picks it up.
#include "base/ref.h"

class Char;

namespace GameScr {
void touchWorld();
void markPlayer(const Ref<Char>& player);  // puts the player into focus, in place of anything else
bool isHidden(Char& player);  // true: hidden by the player's setting, so it can't get into focus; enemies never are

// The id of the player chosen in the list of players in the map; -1: none. That player gets the focus again whenever it
// is in view.
int getRememberedCharId();
void setRememberedCharId(int charId);
void applyCharFocus();  // call once a tick
}  // namespace GameScr
