#pragma once
// Room for the names over people's heads, in one paint of the game screen: where something stands already, the next
// name goes a little aside or higher. Map pixels.
#include "ui/area.h"

namespace names {
struct Shift {
  int x = 0, up = 0;
};

void begin();
void take(const Area& place);
Shift findRoom(const Area& line);  // which it takes
}  // namespace names
