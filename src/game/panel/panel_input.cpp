#include "game/panel/panel_input.h"

#include <algorithm>
#include <vector>

#include "base/guard.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"

namespace {
auto& table() {
  static std::vector<PanelInput::Row> all;
  return all;
}

// True if a dialog or menu is over the panel. A soft key may have opened it in this tick.
bool isCovered() { return GameCanvas::getCurrentDialog() || GameCanvas::getMenu()->isShowing; }
}  // namespace

PanelInput::PanelInput(std::initializer_list<Row> rows) { table().insert(table().end(), rows); }

bool PanelInput::offer(Turn turn) {
  for (auto& row : table()) {
    if (row.turn != turn || !row.isOpen()) continue;
    bool hasTaken = turn == Alone;
    guard(row.tag, [&] { hasTaken |= !isCovered() && row.handle(); });
    if (hasTaken && turn != Last) return true;
  }
  return false;
}

bool PanelInput::isOverlayOpen() {
  return std::ranges::any_of(table(), [](auto& row) { return row.turn == Alone && row.isOpen(); });
}
