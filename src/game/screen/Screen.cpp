// Entering and leaving the game screen. Its update, painting and input are in screen_update.cpp, screen_paint.cpp and
// screen_input.cpp.
#include <utility>

#include "app/GameCanvas.h"
#include "auto/offline_training.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/panel/soft_keys.h"
#include "game/screen/GameScr.h"
#include "map/ambience.h"
#include "map/minimap.h"
#include "world/Char.h"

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
  TellOfflineTraining();
}

void focusNext() { Char::ownChar()->nextFocus(); }

// resetToLoginScr() takes effect at the next update of the shown account. A background account has no such update and
// would go on playing without a connection, so it is reset at once.
void leave() { ClientManager::isOnScreen() ? GameCanvas::resetToLoginScr() : GameCanvas::resetToLoginTab(); }
}  // namespace GameScr
