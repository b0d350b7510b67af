/*
 * Keeps a copy of the open pinnable panel and brings it back once the game screen is free again.
 * rememberPinnedPanel() has to run while the panel is still open, since it reads the live
 * selection, scroll position, popup area and stack of panels. The tick then waits until
 * canReopenPinned() holds and writes all of it back. Two flags control this: isRemembered says
 * there is something to reopen, and isSuppressed blocks both remembering and reopening until
 * forgetPinnedPanel() clears it.
 */
#include "panel/pinned_panel.h"

#include <algorithm>
#include <vector>

#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_state.h"
#include "panel/soft_keys.h"
#include "settings/ClientSettings.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Scroll.h"
#include "world/characters/Char.h"
#include "world/characters/own_action.h"

namespace {
using namespace GameScr;

struct KeptPanels {
  std::vector<const Panel*> panels;  // the panel, and what was open above it
  panel::RowList rows[2];
};

bool isPinnableOpen() {
  // One pinnable panel among the open ones is enough. A panel without a canPin function doesn't
  // count.
  return std::ranges::any_of(Panel::opened(), [](auto panel) { return panel->row.canPin && panel->row.canPin(); });
}

// True if the panel can be opened again now. Not while the character is dead: the panel would cover the choice of how
// to revive.
bool canReopenPinned(const PinnedPanel& p) {
  return p.isRemembered && !p.isSuppressed && !isOwnCharDown() && !GameCanvas::isLoading() &&
         !Char::isMapChangeRequested() && GameCanvas::getCurrentScreen() == instance() && !isAnyPanelOpen();
}

void reopen(const PinnedPanel& p) {
  setPopupX(p.x), setPopupY(p.y), setPopupWidth(p.width), setPopupHeight(p.height);
  setPanelTab(p.panelTab), setPanelFocus(p.focus), setItemSelect(p.itemSelect), setListSelect(p.listSelect);
  auto& scroll = getPanelScroll();
  scroll.resetTouch();
  // Sets the current and the target position alike, so there is no distance left to scroll.
  scroll.offsetY = scroll.targetY = p.scroll;
  for (int column : {0, 1}) panel::rows(column) = tab<KeptPanels>().rows[column];
  const auto screen = instance();
  // Drops the keys of whatever was shown before; updateSoftKeys() at the end sets those of the
  // reopened panels.
  screen->left = screen->center = nullptr;
  screen->right = closeKey();
  // Goes from the lowest panel to the topmost, so that they lie above each other as before.
  for (auto panel : tab<KeptPanels>().panels) {
    if (panel->row.reopening) panel->row.reopening();
    panel->openAbove();
  }
  updateSoftKeys();
}

const At tick(Moment::TabTick, "pinned panel", [] {
  auto& p = getPinnedSettings();
  // Forgets the panel while the setting is off, so turning it on later doesn't open an old one.
  if (!ClientSettings::getPreferences().isChangeMapSameUI) p.isRemembered = false;
  else if (canReopenPinned(p)) reopen(PinnedPanel(p));
});
}  // namespace

namespace GameScr {
PinnedPanel& getPinnedSettings() { return tab<PinnedPanel>(); }

void rememberPinnedPanel() {
  auto& p = getPinnedSettings();
  if (!isPinnableOpen() || p.isSuppressed || !ClientSettings::getPreferences().isChangeMapSameUI) return;
  // Replaces the whole record. settingsTab is carried over because it is a lasting choice and not
  // part of the panel's state.
  p = {.isRemembered = true,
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
  tab<KeptPanels>().panels = Panel::opened();
  // Panels marked staysOpen are left out, so reopen() doesn't open them a second time.
  std::erase_if(tab<KeptPanels>().panels, [](auto panel) { return panel->row.staysOpen; });
  for (int column : {0, 1}) tab<KeptPanels>().rows[column] = panel::rows(column);
}

void closePinnablePanel() {
  if (isPinnableOpen()) closeAllPanels();
}

void forgetPinnedPanel() {
  auto& p = getPinnedSettings();
  // Clears isSuppressed too, so a panel opened after the close key was used can be pinned again.
  p = {.settingsTab = p.settingsTab};
}

void closePinnedPanel() {
  auto& pinned = getPinnedSettings();
  pinned.isRemembered = false;
  // Set before the panels close, so that a call of rememberPinnedPanel() during closing has no
  // effect.
  pinned.isSuppressed = true;
  getPanelScroll().resetTouch();
  closeAllPanels();
  GameCanvas::clearInput();
}

int getSettingsTab() { return getPinnedSettings().settingsTab; }
void setSettingsTab(int index) { getPinnedSettings().settingsTab = index; }
}  // namespace GameScr
