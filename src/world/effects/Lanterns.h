#pragma once
// A lantern that rises into the sky and disappears.
#include "base/ref.h"

class mGraphics;

class Lanterns : public Object {
 public:
  Lanterns(int x, int y) : x(x), y(y), startY(y) {}
  void update();
  void paint(mGraphics& g);

  int x = 0, y = 0;
  int startY = 0;
  bool finished = false;
};
