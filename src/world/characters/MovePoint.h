#pragma once
// A point that a character walks to.
#include "base/ref.h"

class MovePoint : public Object {
 public:
  explicit MovePoint(int x, int y, int status = 0) : x(x), y(y), status(status) {}
  int x = 0, y = 0;
  int status = 0;  // how another player gets there, as a Char::State
};
