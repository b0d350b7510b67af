#pragma once
// The missile of a character's ranged skill. It flies to its owner's focus; on arrival the attack is sent.
#include <array>

#include "base/ref.h"

class Char;
class mGraphics;

class Arrowpaint : public Object {
 public:
  int id = 0;
  std::array<int, 3> imageIds{};  // flat, rising, steep

  static Ref<Arrowpaint> find(int number);  // null outside the table
};

class Arrow : public Object {
 public:
  Arrow(const Ref<Char>& owner, Ref<Arrowpaint> look, int x, int y);

  int getX() const;
  int getY() const;
  void update();
  void paint(mGraphics& g);

  // Which of 16 directions an angle in degrees is, and how a picture is turned for it.
  static int dirIndex(int angle);
  static int slotOfDir(int dir);
  static int transformOfDir(int dir);

  Weak<Char> owner;
  Ref<Arrowpaint> look;
  int x = 0, y = 0;
  int targetX = 0, targetY = 0;
  int stepsLeft = 10;

 private:
  void finish();
  int accX_ = 0, accY_ = 0;
};
