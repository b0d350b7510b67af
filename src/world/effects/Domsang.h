#pragma once
// A short-lived spot of light: the trail of a dart, the sparkles behind a mount.
#include "base/ref.h"
#include "world/Moving.h"

class mGraphics;

class Domsang : public Object, public Moving {
 public:
  Domsang(int x, int y, int kind) : Moving(x, y), kind(kind) {}
  void update();
  void paint(mGraphics& g);

  int kind = 0;  // index into `looks` in Domsang.cpp
  int frame = 0;
  int counter = 0;
};
