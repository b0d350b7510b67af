/*
 * Remembers the places taken since begin() and lifts each new name above those it overlaps.
 */
#include "world/names.h"

#include <algorithm>
#include <vector>

namespace {
constexpr int highest = 60;  // beyond that nobody knows whose name it is

std::vector<Area> taken;

bool overlap(const Area& a, const Area& b) {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}
}  // namespace

namespace names {
void begin() { taken.clear(); }
void take(const Area& place) { taken.push_back(place); }

int rise(const Area& line) {
  Area place = line;
  const auto inWay = [&] { return std::ranges::find_if(taken, [&](auto& other) { return overlap(place, other); }); };
  // Each step lifts the name strictly higher, so the loop ends. Touching edges don't overlap: a
  // name 10 high goes from 100 to 90.
  for (auto other = inWay(); other != taken.end(); other = inWay()) place.y = other->y - place.h;
  if (line.y - place.y > highest) place.y = line.y;
  take(place);
  return line.y - place.y;
}
}  // namespace names
