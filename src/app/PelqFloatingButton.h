#pragma once
// The TAB strip: a small button over every screen that names the account on screen. A tap opens the list of the others,
// the box beside it opens one more account; the button can be dragged.
#include "ui/area.h"

class mGraphics;

namespace PelqFloatingButton {
void paint(mGraphics& g);
Area place();          // of the button and the box beside it
bool handlePointer();  // true when the pointer was meant for the strip
bool closeList();      // true when it was open
void cancelGesture();
void Select(int tab);
void Close(int tab);
}  // namespace PelqFloatingButton
