/*
 * Brings a pinnable panel back after the game has closed it. closeAllPanels() calls
 * rememberPinnedPanel() while the panel's state is still intact, and the tick of the tab opens the
 * panel from that record once nothing stands in the way. Closing through closePinnedPanel()
 * suppresses this until forgetPinnedPanel() starts a fresh record.
 */
#include "game/panel/pinned_panel.h"

#include "game/character/char_panel.h"
#include "game/fight/revival.h"
#include "game/hud/hud_touch.h"
#include "game/panel/feature_panel.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/panel/soft_keys.h"
#include "game/screen/GameScr.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Scroll.h"
#include "world/Char.h"

namespace {
using namespace GameScr;

// The row lists are copied because resetPanels() sends the live ones back to the top.
struct Kept {
  panel::RowList rows[2];
};

// An item box with a title from the server doesn't count, nor does the character panel while it
// shows another player.
int openKind() {
  if (getIsSettingsPanel()) return PinnedPanel::Settings;
  if (getIsCharPanel() && isOwnCharShown()) return PinnedPanel::Character;
  return getIsItemBoxPanel() && getCustomPanelTitle().empty() ? PinnedPanel::ItemBox : PinnedPanel::None;
}

// True if the panel can be opened again now. Not while the character is dead: the panel would cover the choice of how
// to revive.
bool canReopenPinned(const PinnedPanel& p) {
  return p.isRemembered && !p.isSuppressed && !isOwnCharDown() && !GameCanvas::isLoading() &&
         !Char::isMapChangeRequested() && GameCanvas::getCurrentScreen() == instance() && !isAnyPanelOpen();
}

void open(const PinnedPanel& p) {
  setPopupX(p.x), setPopupY(p.y), setPopupWidth(p.width), setPopupHeight(p.height);
  setPanelTab(p.panelTab), setPanelFocus(p.focus), setItemSelect(p.itemSelect), setListSelect(p.listSelect);
  auto& scroll = getPanelScroll();
  scroll.resetTouch();
  // Position and target are set together, so that the scroll has no distance left to travel.
  scroll.offsetY = scroll.targetY = p.scroll;
  for (int column : {0, 1}) panel::rows(column) = tab<Kept>().rows[column];
  const auto screen = instance();
  screen->left = screen->center = nullptr;
  screen->right = closeKey();
  if (p.kind == PinnedPanel::Character) setViewedChar(Char::ownChar()), setIsCharPanel(true);
  else if (p.kind == PinnedPanel::ItemBox) setIsItemBoxPanel(true);
  else setIsSettingsPanel(true);
  updateSoftKeys();
}

// The record stays after reopening; the open panel itself keeps this from running again. Turning
// the setting off drops the record.
const At tick(Moment::TabTick, "pinned panel", [] {
  auto& p = getPinnedSettings();
  if (!ClientSettings::getPreferences().isChangeMapSameUI) p.isRemembered = false;
  else if (canReopenPinned(p)) open(PinnedPanel(p));
});
}  // namespace

namespace GameScr {
PinnedPanel& getPinnedSettings() { return tab<PinnedPanel>(); }

void rememberPinnedPanel() {
  auto& p = getPinnedSettings();
  const int kind = openKind();
  // With no pinnable panel open, the earlier record survives. So settings replaced by an info box
  // are remembered when the box opens, kept when it closes, and then opened again.
  if (kind == PinnedPanel::None || p.isSuppressed || !ClientSettings::getPreferences().isChangeMapSameUI) return;
  p = {.isRemembered = true,
       .kind = kind,
       .settingsTab = p.settingsTab,
       .x = getPopupX(),
       .y = getPopupY(),
       .width = getPopupWidth(),
       .height = getPopupHeight(),
       .scroll = getPanelScroll().targetY,
       .itemSelect = getItemSelect(),
       .listSelect = getListSelect(),
       .focus = getPanelFocus(),
       .panelTab = getPanelTab()};
  for (int column : {0, 1}) tab<Kept>().rows[column] = panel::rows(column);
}

void closePinnablePanel() {
  if (openKind() != PinnedPanel::None) closeAllPanels();
}

void forgetPinnedPanel() {
  auto& p = getPinnedSettings();
  p = {.settingsTab = p.settingsTab};
}

void closePinnedPanel() {
  auto& pinned = getPinnedSettings();
  pinned.isRemembered = false;
  // Must come before closeAllPanels(), which would otherwise remember the panel that is being
  // closed.
  pinned.isSuppressed = true;
  pinned.kind = PinnedPanel::None;
  getPanelScroll().resetTouch();
  closeAllPanels();
  clearInput();
}

int getSettingsTab() { return getPinnedSettings().settingsTab; }
void setSettingsTab(int index) { getPinnedSettings().settingsTab = index; }
}  // namespace GameScr
