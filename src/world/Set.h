#pragma once
// A two-line electric arc between a monster and a character.
#include <vector>

#include "base/ref.h"

class mGraphics;

class Set : public Object {
 public:
  static constexpr int ownChar = 100;  // charIndex of the own character
  Set(int srcX, int srcY, int dstX, int dstY, int counter, int mobId, int charIndex);

  void trackRender();
  void update();
  void paint(mGraphics& g);

  struct Point : Object {
    int x = 0, y = 0;
    int sparkX = 0, sparkY = 0;
  };
  std::vector<Ref<Point>> main, second;
  int counter = 0;
  int mobId = 0;
  int charIndex = 0;
};
