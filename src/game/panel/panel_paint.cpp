#include "game/panel/panel_paint.h"

#include <vector>

#include "app/GameCanvas.h"
#include "base/guard.h"

namespace {
auto& table() {
  static std::vector<PanelPaint::Row> all;
  return all;
}
}  // namespace

PanelPaint::PanelPaint(std::initializer_list<Row> rows) { table().insert(table().end(), rows); }

void PanelPaint::paintOpen(mGraphics& g) {
  for (auto& row : table()) {
    if (!row.isOpen()) continue;
    GameCanvas::resetTranslateClip(g);
    guard(row.tag, [&] { row.paint(g); });
  }
}
