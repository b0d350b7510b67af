#pragma once
// Whatever is drawn over the world without being an actor: animations, missiles, lightning, weather, speech bubbles.
// Each lives in one of the running TAB's lists and leaves it by itself.
#include "base/MyVector.h"

class mGraphics;

class Effect2 : public Object {
 public:
  virtual void trackRender() {}
  virtual void update() {}
  virtual void paint(mGraphics&) {}

  static MyVector<Effect2>& getWorldEffects();
  static MyVector<Effect2>& getRemovedEffects();  // leave the world list at the next update
  static MyVector<Effect2>& getHudEffects();
  static MyVector<Effect2>& getWeatherEffects();
  static void updateAll();
};
