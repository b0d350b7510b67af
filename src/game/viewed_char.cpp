// The character panel on another player (GameScr::getViewedChar).
#include "game/GameScr.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "game/soft_keys.h"

namespace {
constexpr int informationTab = 3, closeAction = 11021;
}

// Opens on the information tab, whichever tab was shown last, and lets the right soft key close
// the panel.
void GameScr::openViewedCharPanel() {
  updateCharPanelCommands();
  setPanelTab(informationTab);
  setIsCharPanel(true);
  setPopupSize(350, 220);
  instance()->right = softKey(closeAction);
}
