/*
 * Treats rows, or the lines of a grid, as one tall strip of pixels and converts between entries,
 * lines and pixels for painting, scrolling and taps. top() and rowAt() count lines, and a line of
 * a grid holds columns_ entries. An empty rowBottoms_ means that all lines are rowHeight_ high.
 * place() sets the measures that the other methods read, so it comes first.
 */
#include "panel/RowList.h"

#include <algorithm>
#include <iterator>
#include <numeric>

#include "platform/Sound.h"
#include "platform/mGraphics.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "ui/scroll_bar.h"

namespace panel {
namespace {
constexpr int keyStep = 30;  // a key scrolls at least this many pixels
}

void RowList::place(const Area& view, int count, int rowHeight, int columns) {
  count_ = count, rowHeight_ = rowHeight, columns_ = columns;
  rowBottoms_.clear();
  // Rounds up, so a partly filled last line counts: 7 entries in 3 columns take 3 lines.
  placeContent(view, (count + columns - 1) / columns * rowHeight);
}

void RowList::place(const Area& view, const std::vector<int>& heights) {
  count_ = int(heights.size()), columns_ = 1;
  rowBottoms_.clear();
  std::partial_sum(heights.begin(), heights.end(), std::back_inserter(rowBottoms_));
  placeContent(view, rowBottoms_.empty() ? 0 : rowBottoms_.back());
}

void RowList::placeContent(const Area& view, int height) {
  scroll_.setStyle(height, 1, view.x, view.y, view.w, std::max(0, view.h));  // a small box may have no room at all
  // When the content has become shorter, the old target could lie beyond its end.
  scroll_.targetY = std::min(scroll_.targetY, scroll_.maxY);
}

int RowList::top(int row) const {
  if (rowBottoms_.empty()) return row * rowHeight_;
  return row > 0 ? rowBottoms_.at(std::size_t(row - 1)) : 0;
}

// A lower edge belongs to the next row: heights 10 and 20 give the edges 10 and 30, so y = 10 is
// in row 1. From y = 30 on, the result is 2, which is no row; callers check against count_.
int RowList::rowAt(int y) const {
  if (rowBottoms_.empty()) return y / std::max(1, rowHeight_);
  return int(std::ranges::upper_bound(rowBottoms_, y) - rowBottoms_.begin());
}

Area RowList::row(int index) const {
  // A single column leaves 4 pixels at the right for the scroll bar if there is something to
  // scroll.
  const int line = index / columns_, bar = columns_ == 1 && scroll_.maxY > 0 ? 4 : 0, w = scroll_.viewW / columns_;
  return {scroll_.viewX + index % columns_ * w, scroll_.viewY + top(line) - scroll_.offsetY, w - bar,
          top(line + 1) - top(line)};
}

void RowList::paint(mGraphics& g, const std::function<void(int, const Area&)>& paintRow) {
  {
    ClipScope inside(g, scroll_.viewX, scroll_.viewY, scroll_.viewW, scroll_.viewH);
    for (int i = rowAt(std::max(0, scroll_.offsetY)) * columns_; i < count_; i++) {
      const auto place = row(i);
      if (place.y >= scroll_.viewY + scroll_.viewH) break;
      paintRow(i, place);
    }
  }
  paintBar(g);
}

void RowList::toTop() {
  scroll_.clear(), scroll_.resetTouch();
  select(0);
}

// Aims at the middle of the line that holds the entry.
void RowList::scrollTo(int row) { scroll_.moveTo((top(row / columns_) + top(row / columns_ + 1)) / 2); }

void RowList::jumpTo(int row) {
  scroll_.speed = 0;
  scroll_.targetY = scroll_.offsetY = std::clamp(top(row), 0, scroll_.maxY);
}

void RowList::shift(int rows) {
  for (int* y : {&scroll_.targetY, &scroll_.offsetY}) *y = std::max(0, *y + rows * rowHeight_);
}

void RowList::paintBar(mGraphics& g) const { paintScrollMark(g, scroll_); }

void RowList::scrollSteps(int steps) {
  scroll_.targetY = std::clamp(scroll_.targetY + steps * std::max(rowHeight_, keyStep), 0, scroll_.maxY);
}

int RowList::update() {
  if (const int steps = int(keys::takeDown()) - int(keys::takeUp()); steps != 0) scrollSteps(steps);
  return touch();
}

int RowList::touch() {
  // The scroll area was set up with an item size of 1, so touch.selected is a pixel position in
  // the content, not a row.
  const auto touch = scroll_.updateKey();
  scroll_.updatePos();
  if (!touch.isFinish || touch.selected < 0) return -1;
  const int column = (GameCanvas::px() - scroll_.viewX) * columns_ / std::max(1, scroll_.viewW);
  const int index = rowAt(touch.selected) * columns_ + std::clamp(column, 0, columns_ - 1);
  // The free cells after the last entry of a grid count as no tap.
  return index < count_ ? index : -1;
}

// ---- The selection
void RowList::select(int index) {
  // Forgetting the name makes the next keepSelection() take the name of the new entry instead of
  // going back to the old one.
  selected_ = index;
  name_.reset();
}

void RowList::keepSelection(const std::function<std::string(int)>& nameAt) {
  if (count_ == 0 || selected_ < 0) return;
  selected_ = std::min(selected_, count_ - 1);
  // Searches only if the selected place now has another name. If the old name is gone, the
  // selection stays at its index and takes over the name found there.
  for (int i = 0; name_ && nameAt(selected_) != *name_ && i < count_; i++)
    if (nameAt(i) == *name_) selected_ = i;
  name_ = nameAt(selected_);
}

int RowList::neighbour(Ends ends) const {
  const int from = selected(), aside = columns_ > 1 ? int(keys::takeRight()) - int(keys::takeLeft()) : 0;
  const int to = from + (int(keys::takeDown()) - int(keys::takeUp())) * columns_ + aside;
  if (count_ == 0 || to == from) return from;
  if (from < 0) return std::min(count_ - 1, rowAt(std::max(0, scroll_.offsetY)) * columns_);  // first visible entry
  if (to >= 0 && to < count_) return to;
  // Left and right go round even with Stop: of 5 entries, -1 becomes 4 and 5 becomes 0.
  return aside != 0 || ends == GoRound ? (to + count_) % count_ : from;
}

int RowList::choose(Ends ends) {
  if (const int next = neighbour(ends); next != selected()) select(next), scrollTo(next);
  const int tapped = update();
  if (tapped >= 0) select(tapped), Sound::click();
  return tapped;
}
}  // namespace panel
