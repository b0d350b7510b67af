/*
 * Collects the panels' paint rows, sorted by layer, and paints the open ones from back to front.
 */
#include "game/panel/panel_paint.h"

#include <algorithm>
#include <vector>

#include "base/guard.h"
#include "ui/GameCanvas.h"

namespace {
auto& table() {
  static std::vector<PanelPaint::Row> all;
  return all;
}
}  // namespace

PanelPaint::PanelPaint(std::initializer_list<Row> rows) {
  // Equal layers keep their order of registration: a new Panel row goes behind earlier Panel rows
  // but before any Window.
  for (auto& row : rows) table().insert(std::ranges::upper_bound(table(), row.layer, {}, &Row::layer), row);
}

void PanelPaint::paintOpen(mGraphics& g) {
  for (auto& row : table()) {
    if (!row.isOpen()) continue;
    GameCanvas::resetTranslateClip(g);
    guard(row.tag, [&] { row.paint(g); });
  }
}
