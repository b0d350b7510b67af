#pragma once
// The options of the automatic party, on the left half of the HUD's party tab. Logical pixels.
#include "ui/area.h"

class mGraphics;

namespace PartyBox {
int width();
int height(int top);
void paint(mGraphics& g, const Area& box);
bool touch(const Area& box);  // true: taken
}  // namespace PartyBox
