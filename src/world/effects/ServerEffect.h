#pragma once
// An animation (see EffectCharPaint) at a point of the map or on a character. It plays several times, or for some
// seconds.
#include <cstdint>

#include "world/effects/Effect2.h"

class Char;
class EffectCharPaint;

class ServerEffect : public Effect2 {
 public:
  static void addAt(int effectId, int x, int y, int loops);
  static void addAtFacing(int effectId, int x, int y, int loops, int dir);
  static void addOnChar(int effectId, const Ref<Char>& c, int loops);
  static void addOnCharTimed(int effectId, const Ref<Char>& c, int seconds);

  void update() override;
  void paint(mGraphics& g) override;

  Ref<EffectCharPaint> anim;
  int frameIndex = 0;
  int x = 0, y = 0;
  int dir = 1;
  bool isFollowing = false;
  Weak<Char> follow;
  int loops = 0;
  std::int64_t endTime = 0;  // ms; 0: it ends after the number of loops
};
