#pragma once
// A point with room for its owner's numbers and something to draw there.
#include "base/ref.h"

class Layer;

class Position : public Object {
 public:
  Position() = default;
  Position(int x, int y) : x(x), y(y) {}
  int x = 0, y = 0;
  int val1 = 0, val2 = 0, val3 = 0, val4 = 0, val5 = 0, val6 = 0;
  Ref<Layer> layer;
};
