#pragma once
// The commands that the game screen and its panels put on their soft keys, with the captions of the language in use.
#include "base/ref.h"

class Command;

namespace GameScr {
Ref<Command> softKey(int action);  // null for an action that has no soft key
void showWorldKeys();              // those of the screen without a panel
void openGeneralMenu();            // map, quests, clan, lucky wheel, settings
}  // namespace GameScr
