// The game screen as the TAB's current screen: how it is entered, its commands. Its update, its painting and its
// input are tables of their own.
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
  bool isNewSession = true;  // which has a screen of its own
};
}  // namespace

namespace GameScr {
Screen::Screen() {
  center = nextFocusKey();
  tab<State>().isNewSession = true;
}

void Screen::switchToMe() {
  ClientManager::currentContext().isLoggedIn = true;
  setCurrentInstance(self(this));
  const bool isNewSession = std::exchange(tab<State>().isNewSession, false);
  if (isNewSession) closeAllPanels();
  mScreen::switchToMe();
  TellOfflineTraining();
}

void focusNext() { Char::ownChar()->nextFocus(); }

// A TAB in the background has no update that would do it, and would play on without a connection.
void leave() { ClientManager::isOnScreen() ? GameCanvas::resetToLoginScr() : GameCanvas::resetToLoginTab(); }
}  // namespace GameScr
