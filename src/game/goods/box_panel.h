#pragma once
// The box from which the character of the current account takes items: its own chest, or another box that the server
// has opened in the same panel.
#include "game/items/items.h"

namespace GameScr {
void forgetOtherBox();  // call when the panel closes, so that the chest doesn't show the items of another box
Items& sourceBox();     // the box that was opened last; items from it may still arrive after the panel has closed
}  // namespace GameScr
