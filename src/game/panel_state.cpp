/*
 * Keeps the panel state of each TAB in one State, reached through tab<State>(). The two lists of
 * flags and selections are expanded twice, as fields and as definitions in GameScr, so both places
 * stay in step. Chat summary and grid menu are read from and written to the preferences instead.
 */
#include "game/panel_state.h"

#include "app/ClientSettings.h"
#include "ui/Scroll.h"

namespace {
struct State {
  PANEL_FLAGS(TAB_FIELD)
  PANEL_SELECTION(TAB_FIELD)
  Scroll panelScroll, detailScroll;
};
}  // namespace

namespace GameScr {
PANEL_FLAGS(TAB_DEFINE)
PANEL_SELECTION(TAB_DEFINE)
bool getIsPaintChatSummary() { return ClientSettings::getPreferences().isPaintChatSummary; }
void setIsPaintChatSummary(bool on) { ClientSettings::getPreferences().isPaintChatSummary = on; }
bool getIsPaintGridMenu() { return ClientSettings::getPreferences().isPaintGridMenu; }
void setIsPaintGridMenu(bool on) { ClientSettings::getPreferences().isPaintGridMenu = on; }
Scroll& getPanelScroll() { return tab<State>().panelScroll; }
Scroll& getDetailScroll() { return tab<State>().detailScroll; }
}  // namespace GameScr
