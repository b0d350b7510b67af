#include "game/panel/panel_state.h"

#include <array>

#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "game/panel/feature_panel.h"
#include "game/panel/panel_input.h"
#include "ui/Scroll.h"
#include "world/Char.h"

#define PANEL_COUNT(T, get, set, field, init) +s.field
#define PANEL_CLOSE(T, get, set, field, init) s.field = false;

namespace {
struct State {
  PANEL_FLAGS(TAB_FIELD)
  PANEL_SELECTION(TAB_FIELD)
  Scroll panelScroll, detailScroll;
  std::array<panel::RowList, 2> lists;
};
}  // namespace

panel::RowList& panel::rows(int column) { return tab<State>().lists.at(std::size_t(column)); }
void panel::showRowsFromTop() {
  for (auto& list : tab<State>().lists) list.toTop();
}

namespace GameScr {
PANEL_FLAGS(TAB_DEFINE)
PANEL_SELECTION(TAB_DEFINE)
bool isItemPanelOpen() {
  const auto& s = tab<State>();
  const int isSet = 0 PANEL_FLAGS(PANEL_COUNT);
  return isSet > s.upgradeWithGold + s.stoneRefineXuOnly + s.skillBar;  // these are no panels
}
bool isAnyShopPanelOpen() {
  const auto& s = tab<State>();
  const int isSet = 0 SHOP_PANELS(PANEL_COUNT);
  return isSet > s.upgradeWithGold + s.stoneRefineXuOnly;
}
void resetPanels() {
  auto& s = tab<State>();
  const bool isSkillBar = s.skillBar;
  PANEL_FLAGS(PANEL_CLOSE)
  s.skillBar = isSkillBar;
  s.focus = s.tabIndex = s.itemSelect = s.listCount = s.subTabGroup = s.subTab = 0;
  s.listSelect = -1;
  s.panelScroll.clear();
  panel::showRowsFromTop();
}
bool isAnyPanelOpen() { return isItemPanelOpen() || PanelInput::isAnyAlone(); }
bool getIsPaintChatSummary() { return ClientSettings::getPreferences().isPaintChatSummary; }
bool getIsPaintGridMenu() { return ClientSettings::getPreferences().isPaintGridMenu; }
std::span<const int> getCharPanelTabs() {
  static constexpr int ownTabs[] = {0, 1, 3, 4, 5, 6}, otherTabs[] = {3, 4, 5, 6};
  const auto viewed = getViewedChar();
  if (!viewed || viewed->charId == Char::ownChar()->charId) return ownTabs;
  return otherTabs;
}
Scroll& getPanelScroll() { return tab<State>().panelScroll; }
Scroll& getDetailScroll() { return tab<State>().detailScroll; }
}  // namespace GameScr
