#pragma once
// Room for the names over people's heads, in one paint of the game screen: where something stands already, the next
// name goes higher. Map pixels.
#include "ui/area.h"

namespace names {
void begin();
void take(const Area& place);
int rise(const Area& line);  // how much higher it has room; takes that place
}  // namespace names
