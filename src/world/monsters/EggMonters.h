#pragma once
// The egg that falls to the ground and hatches into its monster.
#include "base/ref.h"
#include "world/Moving.h"

class Mob;
class mGraphics;

class EggMonters : public Object, public Moving {
 public:
  EggMonters(int x, int y);

  bool isVisible() const;
  void update();
  void paint(mGraphics& g);

  static Ref<Mob> getEggMob();  // the monster that comes out of the egg; null if it isn't on the map

  int frame = 0;  // 6: hatched
  int state = 0;  // 0 falling, 1 landed
  int fallSpeed = 0;
};
