#pragma once
// A part of a character's picture, with all its frames: a head, a body, legs or a weapon.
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
  Array<PartImage> images;  // 8 frames for a head, 18 for a body, 10 for legs, 2 for a weapon

  // True if all frames are loaded. Otherwise starts loading all of them, so that none is missing when it is needed.
  bool isReady();

  static Ref<Part> find(int id);  // null if there is no such part

 private:
  bool isReady_ = false;
};
