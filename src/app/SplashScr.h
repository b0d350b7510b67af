#pragma once
// The first screen after the start. Shows the logo for a moment, then opens the start screen.
#include "ui/mScreen.h"

class Image;

class SplashScr : public mScreen {
 public:
  SplashScr();
  static Ref<SplashScr> getInstance();
  static void resetTicks() { ticks = 0; }
  static inline int ticks = 0;

  void update() override;
  void paint(mGraphics& g) override;
  bool showsAccountStrip() const override { return false; }

 private:
  Ref<Image> logo_;
};
