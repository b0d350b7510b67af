#pragma once
// A short-lived spot of light: the trail of a dart, the sparkles behind a mount.
#include "base/ref.h"

class mGraphics;

class Domsang : public Object {
 public:
  Domsang(int x, int y, int kind) : x(x), y(y), kind(kind) {}
  int getX() const;
  int getY() const;
  void update();
  void paint(mGraphics& g);

  int x = 0, y = 0;
  int kind = 0;
  int frame = 0;
  int counter = 0;
};
