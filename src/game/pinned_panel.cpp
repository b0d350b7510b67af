/*
 * Keeps one PinnedPanel record for each tab. When the player closes the panel, by action 11021 or
 * a direct call, the record is marked as suppressed and no longer remembered, and then titles,
 * touch, panels and input are cleared.
 */
#include "game/pinned_panel.h"

#include "app/tab.h"
#include "game/actions.h"
#include "game/hud_touch.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "ui/Scroll.h"

namespace {
const Actions rows{{11021, [](const Value&) { GameScr::closePinnedPanel(); }}};
}  // namespace

namespace GameScr {
PinnedPanel& getPinnedSettings() { return tab<PinnedPanel>(); }

void closePinnedPanel() {
  auto& pinned = getPinnedSettings();
  pinned.isRemembered = false;
  pinned.isSuppressed = true;
  pinned.kind = PinnedPanel::None;
  setCustomPanelTitle("");
  setCustomTakeOutLabel("");
  getPanelScroll().resetTouch();
  closeAllPanels();
  clearInput();
}

int getSettingsTab() { return getPinnedSettings().settingsTab; }
void setSettingsTab(int index) { getPinnedSettings().settingsTab = index; }
}  // namespace GameScr
