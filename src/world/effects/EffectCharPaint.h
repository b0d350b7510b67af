#pragma once
// Short animations made of icons: hit sparks, skill effects, level-up flashes, markers. Code and messages name them by
// their index in GameScr::effectPaints.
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

  static Ref<EffectCharPaint> find(int number);  // null if there is no such entry
};

// The animation of a hit on one target.
class EffectPaint : public Object {
 public:
  Ref<EffectCharPaint> anim;
  int frameIndex = 0;
  Weak<Mob> mob;
  Weak<Char> target;
  bool started = false;

  int getIconId() const;
};
