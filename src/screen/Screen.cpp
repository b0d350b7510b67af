// Entering the game screen, and its soft keys while no panel is open. Its update, painting and input are in
// screen_update.cpp, screen_paint.cpp and screen_input.cpp.
#include <utility>

#include "auto/offline_training.h"
#include "base/hook.h"
#include "game/fight/focus.h"
#include "game/fight/revival.h"
#include "map/ambience.h"
#include "map/minimap.h"
#include "panel/Panel.h"
#include "platform/mResources.h"
#include "screen/Screen.h"
#include "screen/hud/hud_areas.h"
#include "screen/menu/quick_menu.h"
#include "ui/GameCanvas.h"
#include "world/characters/own_action.h"

namespace {
// Set again by each new Screen, so that its first showing can be told from later ones.
struct State {
  bool isNeverShown = true;
};
const SetHook hook{GameScr::makeScreen, [] { return Ref<mScreen>(make<GameScr::Screen>()); }};

// Tells whether the soft keys already fit the state of the character. The right key has no
// caption, so it is recognised by what it runs. While the character is down, the center key must
// be the revival command; otherwise it must be empty.
bool hasWorldKeys(const mScreen& screen) {
  const bool isCenter = GameScr::isOwnCharDown() ? GameScr::isRevivalCommand(screen.center) : !screen.center;
  return !screen.left && isCenter && screen.right && screen.right->run == GameScr::nextFocus;
}
}  // namespace

namespace GameScr {
Screen::Screen() { tab<State>().isNeverShown = true; }

void Screen::switchToMe() {
  setCurrentInstance(self(this));
  // Reads and clears the flag in one step. Panels are closed at the first showing; a later return
  // to this screen leaves them as they are.
  const bool isNeverShown = std::exchange(tab<State>().isNeverShown, false);
  if (isNeverShown) closeAllPanels();
  mScreen::switchToMe();
  SendOfflineTraining();
}

bool Screen::showsWorld() const { return !isAnyPanelOpen(); }
bool Screen::isPlacePanelOpen() const { return GameScr::isPlacePanelOpen(); }
bool Screen::isQuickMenuOpen() const { return GameScr::isQuickMenuOpen; }

int Screen::freeTop() const {
  const auto grid = gridArea();
  return grid.y + grid.h;
}

void Screen::showWorldKeys() {
  // Without this check, each call would replace the commands with new ones, even if nothing had
  // changed.
  if (hasWorldKeys(*this)) return;
  left = nullptr;
  center = isOwnCharDown() ? make<Command>(mResources::deathMenu[0], openRevivalMenu) : nullptr;
  right = make<Command>("", nextFocus);
}
}  // namespace GameScr
