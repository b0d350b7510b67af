#pragma once
// The HUD's party tab: the options of the automatic party, and room for the list of its members. Logical pixels.
#include "ui/area.h"

class mGraphics;

namespace PartyBox {
int width();
int height(int top);
Area joined(const Area& box);  // where the list stands
void paint(mGraphics& g, const Area& box);
bool touch(const Area& box);       // true: taken
bool changeField(bool backwards);  // to the next name; false when none is being written
}  // namespace PartyBox
