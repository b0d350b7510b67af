#pragma once
// The HUD's party tab: the options of the automatic party, and room for the list of its members. Logical pixels.
#include "ui/area.h"

class mGraphics;

namespace PartyBox {
int width();
int height(int top);
Area memberListArea(const Area& box);
void paint(mGraphics& g, const Area& box);
bool touch(const Area& box);       // true: the touch was for this box
bool changeField(bool backwards);  // goes to the next or previous name field; false: none is active
}  // namespace PartyBox
