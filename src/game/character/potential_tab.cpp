// The potentials of the player's character. They are shown as a page of the beast tab, not as a tab of their own.
#include "game/character/char_panel.h"
#include "game/character/potentials.h"
#include "panel/GameScr.h"
#include "panel/panel_state.h"
#include "platform/Sound.h"
#include "ui/GameCanvas.h"
#include "ui/area.h"

namespace {
using namespace GameScr;

Area list() { return {getPopupX() + 5, getPopupY() + 52, getPopupWidth() - 10, std::max(0, getPopupHeight() - 92)}; }

void paint(mGraphics& g) {
  potentials::paintPoints(g, getPopupX() + 10, getPopupY() + 34, getPopupWidth() - 20);
  potentials::paint(g, list(), getPanelFocus() > 0 ? getItemSelect() : -1);
}

void updateKeys() {
  if (getPanelFocus() > 0 && getItemSelect() >= 0) instance()->left = potentials::addKey(getItemSelect());
}

void handle() {
  moveCharCell(potentials::count, 1);
  const int tapped = potentials::tapped(list());
  if (tapped < 0) return;
  const bool isSecondTap = getPanelFocus() > 0 && tapped == getItemSelect();
  GameCanvas::clearPointer();
  Sound::click();
  isSecondTap ? potentials::addKey(tapped)->performAction() : selectCharCell(tapped);
}

const CharTab rows{{CharTab::Potential, paint, updateKeys, handle}};
}  // namespace
