// The rows of the settings panel, in up to three columns. getListSelect() is the index of the selected row, counted
// column by column.
#include "game/settings/rows.h"

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <optional>
#include <tuple>
#include <vector>

#include "game/settings/settings.h"
#include "panel/panel_state.h"
#include "panel/pinned_panel.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "ui/scroll_bar.h"

namespace {
using namespace GameScr;
using Row = Settings::Row;

constexpr int widthForThreeColumns = 400, widthForTwoColumns = 270;
constexpr int margin = 12, rightMargin = margin + scrollBarWidth - 6, boxSize = 14, boxLeft = 6, nameLeft = 22,
              valueHeight = 16;
constexpr int smallestValue = 30, wideValueHeight = 14;

auto& allRows() {
  static std::vector<Row> all;
  return all;
}

std::vector<const Row*> shownRows() {
  std::vector<const Row*> rows;
  for (auto& row : allRows())
    if (row.place.tab == getSettingsTab()) rows.push_back(&row);
  std::ranges::stable_sort(rows, {}, [](auto* row) { return std::tuple(row->place.column, row->place.order); });
  return rows;
}

int countColumns() {
  return getPopupWidth() >= widthForThreeColumns ? 3 : getPopupWidth() >= widthForTwoColumns ? 2 : 1;
}
int countIn(const std::vector<const Row*>& rows, int column) {
  return int(std::ranges::count(rows, column, [](auto* row) { return row->place.column; }));
}
int linesOf(const std::vector<const Row*>& rows) {
  const int columns = countColumns();
  if (columns < 3) return (int(rows.size()) + columns - 1) / columns;
  return std::max({countIn(rows, 0), countIn(rows, 1), countIn(rows, 2)});
}

// The place of a row when the panel isn't scrolled.
Area cellOf(const std::vector<const Row*>& rows, int index) {
  const int columns = countColumns(), width = (getPopupWidth() - margin - rightMargin) / columns;
  const int lines = std::max(1, linesOf(rows));
  int column = index / lines, line = index % lines;
  if (columns == 3) {
    column = rows.at(std::size_t(index))->place.column;
    line = index;
    for (int before = 0; before < column; before++) line -= countIn(rows, before);
  }
  return {getPopupX() + margin + column * width, getSettingsTop() + line * settingsRowHeight, width - 4,
          settingsRowHeight - 3};
}

bool hasBox(const Row& row) { return row.field || row.toggle; }
bool isHeading(const Row& row) { return !hasBox(row) && !row.value; }
int nameLeftOf(const Row& row) { return row.isWide && !hasBox(row) ? boxLeft : nameLeft; }

std::string valueOf(const Row& row) { return row.value ? row.value() : ""; }
Area valueArea(const Row& row, const Area& cell) {
  const auto value = valueOf(row);
  if (value.empty()) return {cell.x + cell.w, cell.y, -1, -1};
  if (row.isWide) {
    const int left = nameLeftOf(row);
    return {cell.x + left, cell.y + cell.h - wideValueHeight - 1, cell.w - left - 2, wideValueHeight};
  }
  const int width = std::clamp(mFont::style10->getWidth(value) + 8, smallestValue, cell.w / 2);
  return {cell.x + cell.w - width - 2, cell.y + (cell.h - valueHeight) / 2, width, valueHeight};
}

bool isOn(const Row& row) {
  if (row.isOn) return row.isOn();
  return !row.field || ClientSettings::getPreferences().*row.field;
}

// The name, broken into lines. Only the first two are painted.
Array<std::string> nameOf(const Row& row, const Area& cell) {
  const std::string name = row.title;
  if (row.isWide) return {name};
  return mFont::style10->splitToArray(name, valueArea(row, cell).x - cell.x - nameLeft - 2);
}

// True if the pointer is on the check box or the name. To the right of them, only a click on the value changes
// something.
bool isOnName(const Row& row, const Area& cell) {
  int width = 0;
  for (auto& line : nameOf(row, cell)) width = std::max(width, mFont::style10->getWidth(line));
  return GameCanvas::px() <= cell.x + nameLeftOf(row) + width;
}

// ---- Painting
void paintName(mGraphics& g, mFont& font, const Row& row, const Area& cell) {
  const auto lines = nameOf(row, cell);
  if (row.isWide) return font.drawString(g, lines[0], cell.x + nameLeftOf(row), cell.y - 1, mFont::LEFT);
  const int count = std::min(lines.size(), 2);
  int y = cell.y + (cell.h - count * Paint::lineHeight) / 2;
  for (int i = 0; i < count; i++, y += Paint::lineHeight)
    font.drawString(g, lines[i], cell.x + nameLeft, y, mFont::LEFT);
}

void paintValue(mGraphics& g, const Row& row, const Area& box, bool isLit) {
  g.setColor(Paint::panelColor);
  g.fillRect(box.x, box.y, box.w, box.h);
  g.setColor(isLit ? Paint::lightColor : 0);
  g.drawRect(box.x, box.y, box.w, box.h);
  const auto& font = mFont::style10;
  Paint::paintShrunkToFit(g, font, valueOf(row), box.x + box.w / 2, box.y + (box.h - font->getHeight()) / 2 + 1,
                          box.w - 6);
}

void paintRow(mGraphics& g, const Row& row, const Area& cell, bool isSelected) {
  if (isSelected) {
    g.setColor(Paint::frameColor);
    g.fillRect(cell.x, cell.y, cell.w, cell.h);
    g.setColor(Paint::accentColor);
    g.drawRect(cell.x, cell.y, cell.w, cell.h);
  }
  const bool isLit = isOn(row);
  const auto value = valueArea(row, cell);
  if (hasBox(row)) Paint::paintCheckBox(g, cell.x + boxLeft, cell.y + (cell.h - boxSize) / 2 + 2, isLit);
  paintName(g, *(isHeading(row) ? mFont::style11 : isLit ? mFont::style10 : Paint::faintFont()), row, cell);
  if (value.w > 0) paintValue(g, row, value, isLit);
}

// ---- Changing
void toggle(const Row& row) {
  if (row.toggle) row.toggle();
  else if (row.field) ClientSettings::getPreferences().*row.field ^= true;
  else if (row.change) return row.change();
  if (row.changed) row.changed();
  ClientSettings::save();
}

void change(const Row& row) {
  row.change();
  ClientSettings::save();
}

void step(const Row& row, int direction) {
  row.step(direction);
  ClientSettings::save();
}

// The row at the same height in the column to the left or right, or the nearest row there.
int rowBeside(const std::vector<const Row*>& rows, int selected, int direction) {
  const auto from = cellOf(rows, selected);
  int best = selected, nearest = INT_MAX;
  for (int i = 0; i < int(rows.size()); i++) {
    const auto cell = cellOf(rows, i);
    const int aside = (cell.x - from.x) * direction, away = aside * 100 + std::abs(cell.y - from.y);
    if (aside > 0 && away < nearest) best = i, nearest = away;
  }
  return best;
}

// Selects the row whose place passes the test (isPointedAt or isTapped), and returns that place.
std::optional<Area> selectAt(const std::vector<const Row*>& rows, bool (Area::*test)() const) {
  const auto& scroll = getPanelScroll();
  if (!(Area{scroll.viewX, scroll.viewY, scroll.viewW, scroll.viewH}.*test)()) return std::nullopt;
  for (int i = 0; i < int(rows.size()); i++) {
    auto cell = cellOf(rows, i);
    cell.y -= scroll.offsetY;
    if (!(cell.*test)()) continue;
    setPanelFocus(1);
    setListSelect(i);
    return cell;
  }
  return std::nullopt;
}

bool tap(const std::vector<const Row*>& rows) {
  selectAt(rows, &Area::isPointedAt);  // shows the explanation of a row before the player clicks it
  const auto cell = selectAt(rows, &Area::isTapped);
  if (!cell) return false;
  const auto& row = *rows[std::size_t(getListSelect())];
  getPanelScroll().resetTouch();
  GameCanvas::clearPointer();
  Sound::click();
  if (valueArea(row, *cell).holds(GameCanvas::px(), GameCanvas::py()) && row.change) change(row);
  else if (isOnName(row, *cell)) toggle(row);
  return true;
}

bool pressKeys(const std::vector<const Row*>& rows) {
  const int count = int(rows.size()), selected = std::clamp(getListSelect(), 0, count - 1);
  const int move = int(keys::takeDown()) - int(keys::takeUp()), turn = int(keys::takeRight()) - int(keys::takeLeft());
  if (move != 0) {
    if (selected + move < 0) setPanelFocus(0);
    setListSelect((selected + move + count) % count);
    const auto& scroll = getPanelScroll();
    getPanelScroll().moveTo(cellOf(rows, getListSelect()).y - getSettingsTop() + scroll.itemSize / 2);
  } else if (turn != 0) {
    const auto& row = *rows[std::size_t(selected)];
    row.step ? step(row, turn) : setListSelect(rowBeside(rows, selected, turn));
  } else if (keys::takeFire()) {
    toggle(*rows[std::size_t(selected)]);
  } else if (keys::take(Key::LEFT_SOFT)) {  // does the same as a click on the value
    if (const auto& row = *rows[std::size_t(selected)]; row.change) change(row);
  } else {
    return false;
  }
  return true;
}

}  // namespace

Settings::Settings(std::initializer_list<Row> rows) { allRows().insert(allRows().end(), rows); }

namespace settings {
bool hasRows(int tab) {
  return std::ranges::any_of(allRows(), [&](auto& row) { return row.place.tab == tab; });
}

int countLines() { return linesOf(shownRows()); }

void paintRows(mGraphics& g) {
  const auto rows = shownRows();
  for (int i = 0; i < int(rows.size()); i++)
    paintRow(g, *rows[std::size_t(i)], cellOf(rows, i), getPanelFocus() > 0 && getListSelect() == i);
}

std::string hint() {
  const auto rows = shownRows();
  const int selected = getListSelect();
  const bool isSelected = getPanelFocus() > 0 && selected >= 0 && selected < int(rows.size());
  if (isSelected) return rows[std::size_t(selected)]->hint;
  return getSettingsTab() == Settings::Loot ? lootHint() : mResources::changeValue;
}

Area areaOf(std::string_view title) {
  const auto rows = shownRows();
  const auto row = std::ranges::find_if(rows, [&](auto* row) { return std::string(row->title) == title; });
  auto cell = cellOf(rows, int(row - rows.begin()));
  cell.y -= getPanelScroll().offsetY;
  return cell;
}

bool handleRows() {
  const auto rows = shownRows();
  if (rows.empty()) return false;
  return tap(rows) || (getPanelFocus() > 0 && pressKeys(rows));
}
}  // namespace settings
