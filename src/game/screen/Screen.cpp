// Entering and leaving the game screen. Its update, painting and input are in screen_update.cpp, screen_paint.cpp and
// screen_input.cpp.
#include <utility>

#include "auto/offline_training.h"
#include "auto/screens/quick_menu.h"
#include "game/panel/Panel.h"
#include "game/panel/soft_keys.h"
#include "game/screen/GameScr.h"
#include "map/ambience.h"
#include "map/minimap.h"
#include "ui/GameCanvas.h"

namespace {
struct State {
  bool isNeverShown = true;
};
}  // namespace

namespace GameScr {
Screen::Screen() {
  center = nextFocusKey();
  tab<State>().isNeverShown = true;
}

void Screen::switchToMe() {
  setCurrentInstance(self(this));
  const bool isNeverShown = std::exchange(tab<State>().isNeverShown, false);
  if (isNeverShown) closeAllPanels();
  mScreen::switchToMe();
  SendOfflineTraining();
}

bool Screen::showsWorld() const { return !isAnyPanelOpen(); }
bool Screen::isPlacePanelOpen() const { return GameScr::isPlacePanelOpen(); }
bool Screen::isQuickMenuOpen() const { return GameScr::isQuickMenuOpen; }

}  // namespace GameScr
