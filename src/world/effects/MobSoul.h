#pragma once
// One glowing orb that flies from a monster into a character, or five that rise from a character.
#include <array>

#include "base/ref.h"
#include "world/Moving.h"

class Char;
class mGraphics;

class MobSoul : public Object, public Moving {
 public:
  MobSoul(int x, int y, const Ref<Char>& target);
  MobSoul(int x, int y);

  void update();
  void paint(mGraphics& g);

  struct Particle : Moving {
    int dir = 1;
  };
  int kind = 1;  // 1 flies to its target, 2 rises in five particles
  int originX = 0;
  int riseToY = 0;
  int phase = 1;  // 1 rising, 2 flying
  int ticks = 0;
  Weak<Char> target;
  std::array<Particle, 5> particles;
};
