// Entering and leaving the game screen. Its update, painting and input are in screen_update.cpp, screen_paint.cpp and
// screen_input.cpp.
#include <utility>

#include "auto/offline_training.h"
#include "map/ambience.h"
#include "map/minimap.h"
#include "panel/Panel.h"
#include "panel/soft_keys.h"
#include "screen/Screen.h"
#include "screen/menu/quick_menu.h"
#include "ui/GameCanvas.h"

namespace {
struct State {
  bool isNeverShown = true;
};
const bool isRegistered = (
    GameScr::makeScreen = [] { return Ref<mScreen>(make<GameScr::Screen>()); }, true);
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
