#pragma once
// Finds places for the names above characters, so that they don't cover each other: if a place is taken, the next name
// moves a little aside or up. Call begin() at the start of each paint. Places are in pixels of the map.
#include "ui/area.h"

namespace names {
struct Shift {
  int x = 0, up = 0;
};

void begin();
void reserve(const Area& place);
// Finds a free place for a line of text and reserves it. Returns how far the line has to move; 0 also if no place
// nearby is free.
Shift findRoom(const Area& line);
}  // namespace names
