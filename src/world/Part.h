#pragma once
// A body part that characters are put together from: a head, a body, legs or a weapon, with all its frames.
#include "base/array.h"

struct PartImage {
  int iconId = 0;
  int dx = 0, dy = 0;
};

class Part : public Object {
 public:
  enum Type { HEAD, BODY, LEG, WEAPON };
  explicit Part(int type);

  int type = 0;
  Array<PartImage> images;  // 8, 18, 10 or 2 frames; none for another type

  // All frames can be drawn. Asking loads them together, so that none is missing when its moment comes.
  bool isReady();

  static Ref<Part> find(int id);  // null outside the game screen's table

 private:
  bool isReady_ = false;
};
