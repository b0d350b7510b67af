#include "game/people/row_panel.h"

#include <algorithm>
#include <vector>

#include "game/panel/feature_panel.h"
#include "game/panel/panel_frame.h"
#include "game/panel/panel_input.h"
#include "game/panel/panel_paint.h"
#include "game/panel/panel_state.h"
#include "game/panel/soft_keys.h"
#include "game/screen/GameScr.h"
#include "platform/mGraphics.h"
#include "tabs/tab.h"
#include "ui/Paint.h"

namespace {
using namespace GameScr;
constexpr int margin = 5, footHeight = 17;

auto& table() {
  static std::vector<RowPanel::Kind> all;
  return all;
}

const RowPanel::Kind* openKind() {
  const auto kind = std::ranges::find_if(table(), [](auto& k) { return k.isOpen(); });
  return kind == table().end() ? nullptr : &*kind;
}
bool isOpen() { return openKind() != nullptr; }

// ---- Painting
Area listArea(const RowPanel::Kind& kind) {
  const int rows = std::max(1, (getPopupHeight() - kind.top - footHeight) / kind.rowHeight);
  return {getPopupX() + margin, getPopupY() + kind.top, getPopupWidth() - 2 * margin, rows * kind.rowHeight};
}

panel::RowList& placedRows(const RowPanel::Kind& kind) {
  auto& rows = panel::rows();
  rows.place(listArea(kind), kind.count(), kind.rowHeight);
  rows.keep(kind.nameAt);
  return rows;
}

void paint(mGraphics& g) {
  const auto& kind = *openKind();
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
      const Area box{place.x + 2, place.y + 2, place.w - 7, place.h - 4};
      panel::paintRowBox(g, box, row == rows.selected());
      kind.paintRow(g, row, box);
    });
  }
  kind.paintFoot ? kind.paintFoot(g) : paintListCounter(g, rows.selected(), rows.count());
}

// ---- Keys and taps
void updateKeys() {
  const auto& kind = *openKind();
  const int row = placedRows(kind).selected();
  kind.setKeys(row < 0 ? "" : kind.nameAt(row));
}

bool handle() {
  const auto& kind = *openKind();
  if (kind.handle && kind.handle()) return true;
  placedRows(kind).choose(kind.wraps ? panel::RowList::GoRound : panel::RowList::Stop);
  return true;
}

const PanelKeys keys{isOpen, updateKeys};
const PanelInput input{{PanelInput::Last, "list", isOpen, handle}};
const PanelPaint painting{{"list", isOpen, paint}};
}  // namespace

RowPanel::RowPanel(const Kind& kind) { table().push_back(kind); }

namespace GameScr {
void openListPanel(void (*setOpen)(bool), int width, int height) { panel::open(setOpen, width, height); }

void selectListRow(int row) {
  const auto kind = openKind();
  if (!kind) return;
  auto& rows = placedRows(*kind);
  rows.select(row);
  rows.show(row);
}
}  // namespace GameScr
