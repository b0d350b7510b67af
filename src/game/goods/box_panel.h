#pragma once
// The box from which the character takes items: its own chest, or another one that the server has opened in the same
// panel. Of the current account.
#include "game/items/items.h"

namespace GameScr {
void forgetOtherBox();  // when the panel closes: removes the items of another box, so that the chest doesn't show them
Items& sourceBox();     // works also just after closing another box, because the last item may still be on its way
}  // namespace GameScr
