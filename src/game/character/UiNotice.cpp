/*
 * Keeps one flag for each account: markNotice() sets it unless the player's own bag is open, and
 * update() clears it once the bag is.
 */
#include "game/character/UiNotice.h"

#include "game/character/char_panel.h"
#include "panel/panel_state.h"
#include "tabs/tab.h"

namespace {
struct State {
  bool hasNotice = false;
};

bool isOwnBagShown() {
  // If no character is being viewed, the panel counts as the player's own.
  const bool isOwn = !GameScr::getViewedChar() || GameScr::isOwnCharShown();
  return GameScr::getIsCharPanel() && GameScr::getPanelTab() == CharTab::Bag && isOwn;
}
}  // namespace

namespace UiNotice {
bool hasNotice() { return tab<State>().hasNotice; }
void markNotice() { tab<State>().hasNotice = !isOwnBagShown(); }
void update() {
  if (isOwnBagShown()) tab<State>().hasNotice = false;
}
}  // namespace UiNotice
