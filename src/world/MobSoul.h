#pragma once
// One glowing orb that flies from a monster into a character, or five that rise from a character.
#include <array>

#include "base/ref.h"

class Char;
class mGraphics;

class MobSoul : public Object {
 public:
  MobSoul(int x, int y, const Ref<Char>& target);
  MobSoul(int x, int y);

  int getX() const;
  int getY() const;
  void trackRender();
  void update();
  void paint(mGraphics& g);

  struct Particle : Object {
    int x = 0, y = 0;
    int dir = 1;
  };
  int kind = 1;  // 1 flies to its target, 2 rises in five particles
  int posX = 0, posY = 0;
  int originX = 0;
  int riseToY = 0;
  int phase = 1;  // 1 rising, 2 flying
  int ticks = 0;
  Weak<Char> target;
  std::array<Ref<Particle>, 5> particles;
};
