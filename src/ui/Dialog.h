#pragma once
// A box over the screen, with up to three commands. While one is open (GameCanvas::getCurrentDialog), the screen below
// it gets no keys and no taps.
#include "base/ref.h"

class Command;
class mGraphics;

class Dialog : public Object {
 public:
  Ref<Command> left, center, right;
  bool closesWithPlace = false;  // opened from the panel of a place, such as a shop, and closes with it

  virtual void paint(mGraphics& g);
  virtual void update();
  virtual void show() {}
};
