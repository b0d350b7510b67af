#pragma once
// Short icon animations: hit sparks, skill impacts, level-up flashes, markers. Everything names them by their number in
// the game screen's table.
#include <vector>

#include "base/ref.h"

class Char;
class Mob;

struct EffectInfoPaint {
  int dx = 0, dy = 0;
  int iconId = 0;
};

class EffectCharPaint : public Object {
 public:
  int id = 0;
  std::vector<EffectInfoPaint> frames;

  static Ref<EffectCharPaint> find(int number);  // null outside the table
};

// One run of an animation on somebody who was hit.
class EffectPaint : public Object {
 public:
  Ref<EffectCharPaint> anim;
  int frameIndex = 0;
  Weak<Mob> mob;
  Weak<Char> target;
  bool started = false;

  int getIconId() const;
};
