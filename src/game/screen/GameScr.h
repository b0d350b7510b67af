#pragma once
// The game screen. Each account has its own: Get(tab) or instance(). GameScr is a namespace that many features share;
// see also world/surroundings.h, for what is in the map, and world/camera.h.
#include "ui/Command.h"
#include "ui/mScreen.h"
#include "world/camera.h"
#include "world/surroundings.h"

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
  bool playsInBackground() const override { return true; }
  bool showsWorld() const override;
  bool isPlacePanelOpen() const override;
  bool isQuickMenuOpen() const override;
};

Ref<Screen> Get(int tab);  // created on first use; for a number that isn't 0 to 5, the screen of tab 0
Ref<Screen> instance();    // the screen of the current account
void setCurrentInstance(Ref<Screen> screen);
}  // namespace GameScr
