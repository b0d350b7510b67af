/*
 * Runs the panels that consist of one list, using the functions and sizes in each panel's Kind.
 * Painting, keys and input all start from openKind() and then place the shared row list again, so
 * they work with the current number of rows. These functions may therefore run only while a
 * RowPanel is open.
 */
#include "game/people/row_panel.h"

#include <algorithm>

#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "platform/mGraphics.h"
#include "tabs/tab.h"
#include "ui/Paint.h"

namespace {
using namespace GameScr;
constexpr int margin = 5, footHeight = 17;

const RowPanel::Kind& openKind() { return Panel::opened<RowPanel>()->kind; }

// ---- Painting
Area listArea(const RowPanel::Kind& kind) {
  // Only whole rows are shown, and at least one. A height of 200 with the default sizes leaves 200
  // - 38 - 17 = 145 pixels, so 5 rows of 28.
  const int rows = std::max(1, (getPopupHeight() - kind.top - footHeight) / kind.rowHeight);
  return {getPopupX() + margin, getPopupY() + kind.top, getPopupWidth() - 2 * margin, rows * kind.rowHeight};
}

panel::RowList& placedRows(const RowPanel::Kind& kind) {
  auto& rows = panel::rows();
  rows.place(listArea(kind), kind.count(), kind.rowHeight);
  // Follows the selected row by its name after the count was updated, as entries may have moved.
  rows.keepSelection(kind.nameAt);
  return rows;
}

void paint(mGraphics& g) {
  const auto& kind = openKind();
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  kind.paintHead(g);
  auto& rows = placedRows(kind);
  const auto list = listArea(kind);
  if (rows.count() == 0) {
    panel::paintNoRows(g, list, kind.emptyText());
  } else {
    g.setColor(Paint::listBackColor);
    g.fillRect(list.x - 1, list.y - 1, list.w + 2, list.h + 2);
    rows.paint(g, [&](int row, const Area& place) {
      // Leaves 4 pixels between the boxes of neighbouring rows, and more room on the right (5)
      // than on the left (2).
      const Area box{place.x + 2, place.y + 2, place.w - 7, place.h - 4};
      panel::paintRowBox(g, box, row == rows.selected());
      kind.paintRow(g, row, box);
    });
  }
  kind.paintFoot ? kind.paintFoot(g) : paintListCounter(g, rows.selected(), rows.count());
}

// ---- Keys and taps
void setKeys() {
  const auto& kind = openKind();
  const int row = placedRows(kind).selected();
  // A negative row means that nothing is selected, and nameAt() must not be called for it.
  kind.setKeys(row < 0 ? "" : kind.nameAt(row));
}

void handle() {
  const auto& kind = openKind();
  if (kind.handle && kind.handle()) return;
  placedRows(kind).choose(kind.wraps ? panel::RowList::GoRound : panel::RowList::Stop);
}
}  // namespace

// The base class is built before the member kind, so these values come from the parameter of the
// same name.
RowPanel::RowPanel(const Kind& kind)
    : Panel({.tag = kind.tag,
             .width = kind.width,
             .height = kind.height,
             .isOfPlace = kind.isOfPlace,
             .paint = paint,
             .handle = handle,
             .setKeys = setKeys}),
      kind(kind) {}

void GameScr::selectListRow(int row) {
  auto& rows = placedRows(openKind());
  rows.select(row);
  rows.scrollTo(row);
}
