#pragma once
// A tap into the running TAB's world: whoever stands there comes into focus.
namespace GameScr {
void touchWorld();

// The player chosen from the list of those here stays in focus while it is on the screen; -1 none.
int getRememberedCharId();
void setRememberedCharId(int charId);
void applyCharFocus();  // one tick
}  // namespace GameScr
