#pragma once
// Edits the names of players that the current account's automatic play attacks (Preferences::pkNames) and never attacks
// (noPkNames): two lists side by side over the game. A tap on a name asks whether to remove it.
#include <array>

#include "panel/feature_panel.h"
#include "ui/Command.h"
#include "ui/mScreen.h"

class AutoPkListScreen : public mScreen, public Actor {
 public:
  static void Open();

  AutoPkListScreen();
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool playsInBackground() const override { return true; }
  bool showsAccountStrip() const override { return false; }

 private:
  void layout();
  Area listArea(int list) const;
  void paintList(mGraphics& g, int list);

  std::array<panel::RowList, 2> rows_;
  int x_ = 0, y_ = 0, width_ = 0, height_ = 0;
};
