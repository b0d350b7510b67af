#pragma once
// The commands that the game screen and its panels put on their soft keys, with the captions of the language in use.
#include "base/ref.h"

class Command;

namespace GameScr {
Ref<Command> closeKey();  // ends the panel, also a pinned one
Ref<Command> nextFocusKey();
void showWorldKeys();  // those of the screen without a panel
// Right below the panel that is open, or at the lower edge beside the strip of the accounts.
void placeKeys(const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right);
void openGeneralMenu();  // map, quests, clan, lucky wheel, settings
}  // namespace GameScr
