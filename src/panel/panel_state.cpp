/*
 * Holds the selection, scroll positions and row lists of the open panel, separately for each tab.
 */
#include "panel/panel_state.h"

#include <array>

#include "panel/feature_panel.h"
#include "ui/Scroll.h"

namespace {
struct State {
  // The fields here and the accessors below come from the same list, so a new row in PANEL_STATE
  // adds both.
  PANEL_STATE(TAB_FIELD)
  Scroll panelScroll, detailScroll;
  std::array<panel::RowList, 2> lists;
};
}  // namespace

// Only columns 0 and 1 exist; at() throws for others.
panel::RowList& panel::rows(int column) { return tab<State>().lists.at(std::size_t(column)); }
void panel::showRowsFromTop() {
  for (auto& list : tab<State>().lists) list.toTop();
}

namespace GameScr {
PANEL_STATE(TAB_DEFINE)
void resetSelection() {
  auto& s = tab<State>();
  // The popup's area and grid columns keep their values.
  s.focus = s.tabIndex = s.itemSelect = s.subTabGroup = s.subTab = 0;
  s.listSelect = -1;
  s.itemInfo = false;
  s.title.clear();
  s.panelScroll.clear();
  panel::showRowsFromTop();
  panel::endLoadingRows();
}
Scroll& getPanelScroll() { return tab<State>().panelScroll; }
Scroll& getDetailScroll() { return tab<State>().detailScroll; }
}  // namespace GameScr
