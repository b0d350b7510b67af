#include "game/people/row_panel.h"

#include <algorithm>
#include <vector>

#include "app/GameCanvas.h"
#include "game/panel/feature_panel.h"
#include "game/panel/open_panels.h"
#include "game/panel/panel_frame.h"
#include "game/panel/panel_input.h"
#include "game/panel/panel_paint.h"
#include "game/panel/panel_state.h"
#include "game/screen/GameScr.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "tabs/tab.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"

namespace {
using namespace GameScr;
constexpr int margin = 5, footHeight = 17;

struct State {
  panel::RowList rows;
  std::string selected;  // whom the soft keys are for
};

auto& table() {
  static std::vector<RowPanel::Kind> all;
  return all;
}

const RowPanel::Kind* openKind() {
  const auto kind = std::ranges::find_if(table(), [](auto& k) { return k.isOpen(); });
  return kind == table().end() ? nullptr : &*kind;
}
bool isOpen() { return openKind() != nullptr; }

std::string nameAt(const RowPanel::Kind& kind, int row) {
  return row >= 0 && row < kind.count() ? kind.nameAt(row) : "";
}

int rowOf(const RowPanel::Kind& kind, const std::string& name) {
  int row = name.empty() ? -1 : kind.count() - 1;
  while (row >= 0 && kind.nameAt(row) != name) row--;
  return row;
}

void select(const RowPanel::Kind& kind, int row) {
  row = std::clamp(row, 0, std::max(0, kind.count() - 1));
  setListSelect(row);
  tab<State>().selected = nameAt(kind, row);
  updateSoftKeys();
}

// Rows may have come, gone or changed places since the last tick.
void keepSelection(const RowPanel::Kind& kind) {
  const auto& selected = tab<State>().selected;
  if (nameAt(kind, getListSelect()) == selected) return;
  const int row = rowOf(kind, selected);
  select(kind, row >= 0 ? row : getListSelect());
}

void updateKeys() { openKind()->setKeys(tab<State>().selected); }

// ---- Painting
Area listArea(const RowPanel::Kind& kind) {
  const int rows = std::max(1, (getPopupHeight() - kind.top - footHeight) / kind.rowHeight);
  return {getPopupX() + margin, getPopupY() + kind.top, getPopupWidth() - 2 * margin, rows * kind.rowHeight};
}

void placeRows(const RowPanel::Kind& kind) {
  setListCount(kind.count());
  tab<State>().rows.place(listArea(kind), kind.count(), kind.rowHeight);
}

void paintRow(mGraphics& g, const RowPanel::Kind& kind, int row, const Area& place) {
  const bool isSelected = row == getListSelect();
  const Area box{place.x + 2, place.y + 2, place.w - 7, place.h - 4};
  g.setColor(isSelected ? Paint::panelColor : Paint::frameColor);
  g.fillRect(box.x, box.y, box.w, box.h);
  g.setColor(isSelected ? Paint::lightColor : Paint::rowBorder);
  g.drawRect(box.x, box.y, box.w, box.h);
  kind.paintRow(g, row, box);
}

void paint(mGraphics& g) {
  const auto& kind = *openKind();
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  kind.paintHead(g);
  placeRows(kind);
  const auto list = listArea(kind);
  if (getListCount() == 0) {
    panel::paintHint(g, list, kind.emptyText());
  } else {
    g.setColor(Paint::wellColor);
    g.fillRect(list.x - 1, list.y - 1, list.w + 2, list.h + 2);
    tab<State>().rows.paint(g, [&](int row, const Area& place) { paintRow(g, kind, row, place); });
  }
  kind.paintFoot ? kind.paintFoot(g) : paintListCounter(g);
}

// ---- Keys and taps
void moveByKeys(const RowPanel::Kind& kind) {
  const int step = int(keys::takeDown()) - int(keys::takeUp()), count = kind.count();
  if (step == 0 || count == 0) return;
  const int row = getListSelect() + step;
  select(kind, kind.wraps ? (row + count) % count : std::clamp(row, 0, count - 1));
  tab<State>().rows.show(getListSelect());
}

bool handle() {
  const auto& kind = *openKind();
  keepSelection(kind);
  if (kind.handle && kind.handle()) return true;
  moveByKeys(kind);
  placeRows(kind);
  const int tapped = tab<State>().rows.update();
  if (tapped < 0) return true;
  select(kind, tapped);
  Sound::click();
  return true;
}

const PanelKeys keys{isOpen, updateKeys};
const PanelInput input{{PanelInput::Last, "list", isOpen, handle}};
const PanelPaint painting{{"list", isOpen, paint}};
}  // namespace

RowPanel::RowPanel(const Kind& kind) { table().push_back(kind); }

namespace GameScr {
void openListPanel(void (*setOpen)(bool), int width, int height) {
  panel::open(setOpen, width, height);
  showListFromTop();
}

void selectListRow(int row) {
  const auto kind = openKind();
  if (!kind) return;
  select(*kind, row);
  placeRows(*kind);
  tab<State>().rows.show(getListSelect());
}

void showListFromTop() {
  tab<State>().rows.toTop();
  selectListRow(0);
}
}  // namespace GameScr
