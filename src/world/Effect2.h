#pragma once
// Base of everything drawn over the world except characters, monsters and items: animations, projectiles, lightning,
// weather, speech bubbles. Each object is in one of the lists of the current account, and removes itself from there
// when it is over.
#include "base/MyVector.h"

class mGraphics;

class Effect2 : public Object {
 public:
  virtual void trackRender() {}
  virtual void update() {}
  virtual void paint(mGraphics&) {}

  static MyVector<Effect2>& getWorldEffects();
  static MyVector<Effect2>& getRemovedEffects();  // updateAll() takes these out of the world effects
  static MyVector<Effect2>& getHudEffects();
  static MyVector<Effect2>& getWeatherEffects();
  static void updateAll();
};
