/*
 * Holds the panel state of each tab. The header's row macros generate its fields and accessors,
 * and the same lists drive the open checks and the reset, so a flag added to PANEL_FLAGS takes
 * part in both without a change here.
 */
#include "game/panel/panel_state.h"

#include <array>

#include "game/panel/feature_panel.h"
#include "game/panel/panel_input.h"
#include "settings/ClientSettings.h"
#include "ui/GameCanvas.h"
#include "ui/Scroll.h"
#include "world/Char.h"

// Continues an expression that has begun: false || s.shop || s.upgrade and so on.
#define OR_OPEN(T, get, set, field, init) || s.field
#define PANEL_CLOSE(T, get, set, field, init) s.field = false;

namespace {
struct State {
  PANEL_FLAGS(TAB_FIELD)
  PANEL_SELECTION(TAB_FIELD)
  Scroll panelScroll, detailScroll;
  std::array<panel::RowList, 2> lists;
};
struct Viewed {
  enum { endsWithCharacter };
  Ref<Char> character;
};
}  // namespace

// A column other than 0 or 1 throws.
panel::RowList& panel::rows(int column) { return tab<State>().lists.at(std::size_t(column)); }
void panel::showRowsFromTop() {
  for (auto& list : tab<State>().lists) list.toTop();
}

namespace GameScr {
PANEL_FLAGS(TAB_DEFINE)
PANEL_SELECTION(TAB_DEFINE)
bool isServicePanelOpen() {
  const auto& s = tab<State>();
  return false SERVICE_PANELS(OR_OPEN);
}
bool isPlacePanelOpen() {
  const auto& s = tab<State>();
  return false PLACE_PANELS(OR_OPEN);
}
bool isAnyPanelOpen() {
  const auto& s = tab<State>();
  return PanelInput::isOverlayOpen() PANEL_FLAGS(OR_OPEN);
}
// Popup position and size, the server's titles and the item references keep their values;
// closeAllPanels() deals with titles and staged items before it calls this.
void resetPanels() {
  auto& s = tab<State>();
  PANEL_FLAGS(PANEL_CLOSE)
  s.upgradeWithGold = s.stoneRefineXuOnly = false;
  s.focus = s.tabIndex = s.itemSelect = s.subTabGroup = s.subTab = 0;
  // Here 0 would be the first entry, so -1 stands for no selection.
  s.listSelect = -1;
  s.panelScroll.clear();
  panel::showRowsFromTop();
  panel::endLoadingRows();
}
bool getIsPaintChatSummary() { return ClientSettings::getPreferences().isPaintChatSummary; }
bool getIsPaintGridMenu() { return ClientSettings::getPreferences().isPaintGridMenu; }
Ref<Char> getViewedChar() { return tab<Viewed>().character; }
void setViewedChar(Ref<Char> c) { tab<Viewed>().character = std::move(c); }
std::span<const int> getCharPanelTabs() {
  static constexpr int ownTabs[] = {0, 1, 3, 4, 5, 6}, otherTabs[] = {3, 4, 5, 6};
  const auto viewed = getViewedChar();
  // Compared by id, so another object for the player's own character still gets all six tabs, as
  // does no character; others lack tabs 0 and 1.
  if (!viewed || viewed->charId == Char::ownChar()->charId) return ownTabs;
  return otherTabs;
}
Scroll& getPanelScroll() { return tab<State>().panelScroll; }
Scroll& getDetailScroll() { return tab<State>().detailScroll; }
}  // namespace GameScr
