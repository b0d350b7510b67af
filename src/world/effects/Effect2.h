#pragma once
// Base of animations, monsters' projectiles, lightning, weather and speech bubbles over the map. Each object is in one
// of the lists of its account; most of them remove themselves when they are over.
#include "base/MyVector.h"

class mGraphics;

class Effect2 : public Object {
 public:
  virtual void update() {}
  virtual void paint(mGraphics&) {}

  static MyVector<Effect2>& getWorldEffects();
  static MyVector<Effect2>& getRemovedEffects();  // updateAll() takes these out of the world effects
  static MyVector<Effect2>& getHudEffects();
  static MyVector<Effect2>& getWeatherEffects();
  static void updateAll();
};
