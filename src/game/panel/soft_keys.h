#pragma once
// The commands for the soft keys of the game screen and its panels, with captions in the current language.
#include "base/ref.h"

class Command;

namespace GameScr {
Ref<Command> closeKey();  // closes the panel; a pinned one isn't opened again
Ref<Command> nextFocusKey();
void showWorldKeys();  // the keys that are shown without a panel
// Places the soft keys at the lower edge, left of the account strip.
void placeKeys(const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right);
void openGeneralMenu();  // map, quests, clan, lucky wheel, settings
}  // namespace GameScr
