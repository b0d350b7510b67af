/*
 * Tests the distance on each axis separately, and takes a step if either exceeds the reach.
 */
#include "auto/steps/MoveNextTo.h"

#include <cstdlib>

#include "world/characters/Char.h"

bool MoveNextTo(int x, int y, int reach) {
  const auto own = Char::ownChar();
  if (std::abs(own->x - x) <= reach && std::abs(own->y - y) <= reach) return true;
  Char::stepTo(x, y);
  return false;
}
