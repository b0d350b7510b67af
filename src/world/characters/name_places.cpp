#include "world/characters/name_places.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <vector>

namespace {
constexpr int farthest = 18, highest = 60;  // most pixels aside and up; a name farther away could be anybody's
constexpr int gap = 4;                      // between two names side by side
constexpr int lineRim = 2;                  // above and below the letters of a line

std::vector<Area> taken;

const Area* findInWay(const Area& a) {
  const auto overlaps = [&](const Area& b) {
    return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
  };
  const auto other = std::ranges::find_if(taken, overlaps);
  return other == taken.end() ? nullptr : &*other;
}

// The place beside the name or bar that is in the way, on its nearer side. None if this place is too far away or taken.
std::optional<Area> beside(const Area& line) {
  const auto other = findInWay(line);
  const int left = other->x - gap - line.w - line.x, right = other->x + other->w + gap - line.x;
  Area place = line;
  place.x += std::abs(left) < std::abs(right) ? left : right;
  if (std::abs(place.x - line.x) > farthest || findInWay(place)) return {};
  return place;
}

Area above(const Area& line) {
  Area place = line;
  while (const auto other = findInWay(place)) place.y = other->y - place.h;
  return line.y - place.y > highest ? line : place;
}
}  // namespace

namespace names {
void begin() { taken.clear(); }
void reserve(const Area& place) { taken.push_back(place); }

Shift findRoom(const Area& line) {
  const Area letters{line.x, line.y + lineRim, line.w, line.h - 2 * lineRim};
  const Area place = findInWay(letters) ? beside(letters).value_or(above(letters)) : letters;
  reserve(place);
  return {place.x - letters.x, letters.y - place.y};
}
}  // namespace names
