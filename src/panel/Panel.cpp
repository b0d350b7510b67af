/*
 * Keeps the open panels of each tab in one list sorted by layer; painting walks it from the bottom
 * up, and the search for an overlay from the top down. open() first clears away the other panels,
 * while openAbove() just inserts. The callbacks of a row run through guard() under the panel's
 * tag. Handling and closing callbacks may change the list, so the loops that call them go over a
 * copy.
 */
#include "panel/Panel.h"

#include <algorithm>

#include "base/guard.h"
#include "panel/GameScr.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/pinned_panel.h"
#include "panel/service_panel.h"
#include "panel/soft_keys.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/items/Item.h"

namespace {
struct State {
  std::vector<const Panel*> opened;  // sorted by layer; in each layer, in the order in which they were opened
};
auto& panels() { return tab<State>().opened; }

void handle(const Panel& panel) {
  // A soft key may have opened a dialog or a menu over the panel in this tick.
  if (GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing) return;
  guard(panel.row.tag, panel.row.handle);
}

const At moments[] = {{Moment::ConnectionEnded, "panels of the place", GameScr::closePlacePanels},
                      {Moment::Died, "panels of the place", GameScr::closePlacePanels},
                      {Moment::TabTick, "questions of a place", [] {
                         // Checked on each tick, so such a question ends however its panel was
                         // closed.
                         if (!GameScr::isPlacePanelOpen()) GameCanvas::endQuestionsOfPlace();
                       }}};
}  // namespace

const std::vector<const Panel*>& Panel::opened() { return panels(); }
bool Panel::isOpen() const { return std::ranges::count(panels(), this) > 0; }
void Panel::close() const { std::erase(panels(), this); }

void Panel::openAbove() const {
  const auto layerOf = [](auto panel) { return panel->row.layer; };
  // Inserts behind the last panel of the same or a lower layer: with a Normal and a Notice panel
  // open, a Window goes between them. A panel that is already open keeps its place.
  if (!isOpen()) panels().insert(std::ranges::upper_bound(panels(), row.layer, {}, layerOf), this);
}

void Panel::open(int width, int height) const {
  GameScr::closeAllPanels();
  openAbove();
  // On a screen 240 high, a freeHeight of 48 limits the popup to 192.
  if (width > 0) GameScr::setPopupSize(width, std::min(height, GameCanvas::height - row.freeHeight));
  const auto screen = GameScr::instance();
  screen->left = screen->center = nullptr;
  screen->right = GameScr::closeKey();
}

void Panel::paintOpened(mGraphics& g) {
  // This loop uses the live list, so a paint function must not open or close panels.
  for (auto panel : panels()) {
    GameCanvas::resetTranslateClip(g);
    guard(panel->row.tag, [&] { panel->row.paint(g); });
  }
}

bool Panel::handleOverlay() {
  const auto all = panels();
  const auto overlay = std::find_if(all.rbegin(), all.rend(), [](auto panel) { return panel->row.getsAllInput; });
  if (overlay == all.rend()) return false;
  handle(**overlay);
  return true;
}

void Panel::handleOpened() {
  for (auto panel : std::vector(panels()))  // a copy, because a panel may open or close others
    if (panel->isOpen()) handle(*panel);
}

bool Panel::isOverlayOpen() {
  return std::ranges::any_of(panels(), [](auto panel) { return panel->row.getsAllInput; });
}

namespace GameScr {
bool isAnyPanelOpen() { return !panels().empty() || getIsItemInfoOpen(); }
bool isPlacePanelOpen() {
  return std::ranges::any_of(panels(), [](auto panel) { return panel->row.isOfPlace; });
}

void closeAllPanels() {
  rememberPinnedPanel();
  GameCanvas::getMenu()->isShowing = false;
  for (auto panel : std::vector(panels()))
    if (panel->row.closing && !panel->row.staysOpen) guard(panel->row.tag, panel->row.closing);
  // Erased only after the closing callbacks, which therefore still find their panels open.
  std::erase_if(panels(), [](auto panel) { return !panel->row.staysOpen; });
  resetSelection();
  // A panel with staysOpen keeps the soft keys as they are.
  if (panels().empty()) instance()->showWorldKeys();
}

void closePlacePanels() {
  if (isPlacePanelOpen()) closeAllPanels();
}
}  // namespace GameScr
