#pragma once
// The soft keys of the game screen and its panels, with captions in the current language. For the current account.
#include "base/ref.h"

class Command;

namespace GameScr {
Ref<Command> closeKey();  // closes the open panel, which isn't opened again on the next map
// Sets the left and centre soft keys as the open panel wants them, or those of the game screen if no panel is open. A
// key that keeps its caption stays the same object, so that a press on its button isn't lost.
void updateSoftKeys();
// Places the soft keys at the lower edge, with room for the account strip in the right corner.
void placeKeys(const Ref<Command>& left, const Ref<Command>& center, const Ref<Command>& right);
}  // namespace GameScr
