#pragma once
// The class of the game screen. panel/GameScr.h has the screen of each account.
#include "panel/GameScr.h"

namespace GameScr {
// Runs the tables in screen_update.cpp, screen_input.cpp and screen_paint.cpp.
class Screen : public mScreen {
 public:
  Screen();
  void switchToMe() override;
  void escape() override;
  void update() override;
  void updateKey() override;
  void paint(mGraphics& g) override;
  bool takeKey(const port::Event& e) override;
  Commands shownCommands() const override;
  void showWorldKeys() override;
  int freeTop() const override;
  bool playsInBackground() const override { return true; }
  bool isGame() const override { return true; }
  bool showsWorld() const override;
  bool isPlacePanelOpen() const override;
  bool isQuickMenuOpen() const override;
  void paintToasts(mGraphics& g) override;
};
}  // namespace GameScr
