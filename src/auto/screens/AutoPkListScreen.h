#pragma once
// The players that the automatic play of the running TAB fights (Preferences::pkNames) and those it never does
// (noPkNames): two lists side by side over the game. A tap takes a name out.
#include <array>

#include "ui/Command.h"
#include "ui/Scroll.h"
#include "ui/mScreen.h"

class AutoPkListScreen : public mScreen, public Actor {
 public:
  static void Open();

  AutoPkListScreen();
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool playsInBackground() const override { return true; }
  bool showsTabs() const override { return false; }

 private:
  void layout();
  void paintList(mGraphics& g, int list);

  std::array<Scroll, 2> scrolls_;
  int x_ = 0, y_ = 0, width_ = 0, height_ = 0;
};
