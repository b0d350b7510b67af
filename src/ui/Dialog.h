#pragma once
// A modal box over the TAB's screen, with up to three commands. Each TAB has one current dialog
// (GameCanvas::getCurrentDialog); while there is one, it alone gets keys and taps.
#include "base/ref.h"

class Command;
class mGraphics;

class Dialog : public Object {
 public:
  Ref<Command> left, center, right;
  bool isOfPlace = false;  // asked by a panel that belongs to a place, and ends with it

  virtual void paint(mGraphics& g);
  virtual void update();
  virtual void show() {}
};
