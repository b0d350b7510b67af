/*
 * Measures the distance separately on each axis, so the near area is a square.
 */
#include "auto/steps/StepBeside.h"

#include <cstdlib>

#include "world/Char.h"

bool StepBeside(int x, int y, int reach) {
  const auto own = Char::ownChar();
  if (std::abs(own->x - x) <= reach && std::abs(own->y - y) <= reach) return true;
  Char::stepTo(x, y);
  return false;
}
