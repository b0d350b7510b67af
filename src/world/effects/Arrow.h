#pragma once
// The projectile of a character's ranged skill. It flies to the target that its owner has selected. When it arrives, or
// after ten ticks at the latest, the owner makes its attack.
#include <array>

#include "base/ref.h"
#include "world/Moving.h"

class Char;
class mGraphics;

class Arrowpaint : public Object {
 public:
  int id = 0;
  std::array<int, 3> imageIds{};  // icons for a flat, a slightly rising and a diagonal flight

  static Ref<Arrowpaint> find(int number);  // null if there is no such entry
};

class Arrow : public Object, public Moving {
 public:
  Arrow(const Ref<Char>& owner, Ref<Arrowpaint> look, int x, int y);

  void update();
  void paint(mGraphics& g);

  static int dirIndex(int angle);      // one of 16 directions; angle: in degrees
  static int slotOfDir(int dir);       // index in imageIds of the icon for this direction
  static int transformOfDir(int dir);  // how the icon for this direction is mirrored or turned

  Weak<Char> owner;
  Ref<Arrowpaint> look;
  int targetX = 0, targetY = 0;
  int stepsLeft = 10;

 private:
  void finish();
  int restX_ = 0, restY_ = 0;
};
