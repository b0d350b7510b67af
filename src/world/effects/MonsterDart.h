#pragma once
// The projectile of a monster, shot at a character or a training dummy. It follows the character, and does its damage
// at the end of its flight.
#include "world/Moving.h"
#include "world/effects/Effect2.h"

class BuNhin;
class Char;
class Domsang;

class MonsterDart : public Effect2, public Moving {
 public:
  static void launchAtChar(int x, int y, bool isBoss, int lookLevel, int templateId, int hpDamage, int mpDamage,
                           const Ref<Char>& target);
  static void launchAtDummy(int x, int y, const Ref<BuNhin>& dummy);

  void update() override;
  void paint(mGraphics& g) override;

  int angle = 0;
  int speed = 0x3000;  // 1024 is one pixel per step; a dart that flies to a character makes two steps a tick
  int vx = 0, vy = 0;
  int steps = 0;
  Weak<Char> target;
  Weak<BuNhin> dummy;
  bool isBoss = false;
  int lookLevel = 0;
  int templateId = 0;
  int hpDamage = 0, mpDamage = 0;
  int frameSlot = 0;
  int transform = 0;
  MyVector<Domsang> trail;
};
