#pragma once
// A list of rows or a grid of cells that scrolls. Once a tick, call choose() if the list shows a selected entry,
// otherwise update(). For content without rows, such as a text, pass its height in pixels as the count and 1 as the row
// height. Logical pixels, main thread.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "ui/Scroll.h"
#include "ui/area.h"

class mGraphics;

namespace panel {
class RowList {
 public:
  void place(const Area& view, int count, int rowHeight, int columns = 1);  // call before paint() and before update()
  void place(const Area& view, const std::vector<int>& heights);            // for rows of different heights
  // Paints the visible entries.
  void paint(mGraphics& g, const std::function<void(int index, const Area& place)>& paintRow);
  int update();                 // once a tick, while the list gets the input; returns the tapped entry or -1
  int touch();                  // does what update() does, but ignores the keys
  void scrollSteps(int steps);  // scrolls down as the keys do; up if steps is negative
  Area row(int index) const;
  Area view() const { return {scroll_.viewX, scroll_.viewY, scroll_.viewW, scroll_.viewH}; }
  void toTop();  // scrolls to the top and selects the first entry
  void scrollTo(int row);
  void jumpTo(int row);  // puts that entry at the top at once
  // Keeps the visible rows in place after that many rows were added above them. Negative: removed.
  void shift(int rows);
  bool isHeld() const { return scroll_.isDragging; }  // the pointer was pressed on the list and is still down
  int offset() const { return scroll_.offsetY; }
  bool isAtEnd() const { return scroll_.targetY >= scroll_.maxY - 24; }
  void paintBar(mGraphics& g) const;  // the scroll bar; paint() paints it, too

  enum Ends { Stop, GoRound };   // GoRound: the key down leads from the last entry to the first
  int choose(Ends ends = Stop);  // call it in place of update(); returns the tapped entry or -1
  int count() const { return count_; }
  int selected() const { return selected_ < count_ ? selected_ : -1; }
  void select(int index);  // -1: none
  // Call after place(). If entries were added, removed or moved, the selection stays on the one with the same name.
  void keepSelection(const std::function<std::string(int index)>& nameAt);

 private:
  int top(int row) const;
  int rowAt(int y) const;
  int neighbour(Ends ends) const;  // the entry to which the pressed keys lead
  void placeContent(const Area& view, int height);
  Scroll scroll_;
  int count_ = 0, rowHeight_ = 1, columns_ = 1;
  std::vector<int> rowBottoms_;  // the lower edge of each row, if their heights differ
  int selected_ = 0;
  std::optional<std::string> name_;  // the name of the selected entry; see keepSelection()
};
}  // namespace panel
