#include "game/panel_state.h"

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
Scroll& getPanelScroll() { return tab<State>().panelScroll; }
Scroll& getDetailScroll() { return tab<State>().detailScroll; }
}  // namespace GameScr
