#pragma once
// A tap into the running TAB's world: whoever stands there comes into focus, and who is there already is met.
#include "base/ref.h"

class Char;

namespace GameScr {
void touchWorld();
void markPlayer(const Ref<Char>& player);  // nobody else is, then
bool isHidden(Char& player);               // by its player's wish: neither a tap nor a key finds it, but for enemies

// The player chosen from the list of those here stays in focus while it is on the screen; -1 none.
int getRememberedCharId();
void setRememberedCharId(int charId);
void applyCharFocus();  // one tick
}  // namespace GameScr
