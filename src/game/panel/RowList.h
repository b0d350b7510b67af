#pragma once
// Rows, or the cells of a grid. They scroll by finger and wheel and, with update(), by the keys up and down; a row
// height of 1 scrolls by pixels. From those with choose() keys and taps select one, which stays selected when others
// come or go. Logical pixels, main thread.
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
  void place(const Area& view, int count, int rowHeight, int columns = 1);  // before painting and before the input
  void place(const Area& view, const std::vector<int>& heights);            // of rows that differ
  void paint(mGraphics& g, const std::function<void(int index, const Area& place)>& paintRow);  // those to be seen
  int update();          // once a tick, while it has the input: the one that was tapped, or -1
  int touch();           // the same where the keys are for something else
  void turn(int steps);  // as the keys down, or up (below 0), do
  Area row(int index) const;
  Area view() const { return {scroll_.viewX, scroll_.viewY, scroll_.viewW, scroll_.viewH}; }
  void toTop();           // with the first one selected
  void show(int row);     // scrolls there
  void startAt(int row);  // at once, as far as the rows reach
  void shift(int rows);   // the same ones are seen, though as many have come above them, or gone (below 0)
  bool isHeld() const { return scroll_.isDragging; }  // it has the pointer until that is let go
  int offset() const { return scroll_.offsetY; }
  bool isAtEnd() const { return scroll_.targetY >= scroll_.maxY - 24; }
  void paintBar(mGraphics& g) const;  // paint() draws it, too

  enum Ends { Stop, GoRound };   // where down leads from the last one
  int choose(Ends ends = Stop);  // in place of update()
  int count() const { return count_; }
  int selected() const { return selected_ < count_ ? selected_ : -1; }
  void select(int index);  // -1: none
  // After place(): the selection stays with what has its name, though others have come, gone or changed places.
  void keep(const std::function<std::string(int index)>& nameAt);

 private:
  int top(int row) const;
  int rowAt(int y) const;
  int neighbour(Ends ends) const;  // where the keys lead
  void placeContent(const Area& view, int height);
  Scroll scroll_;
  int count_ = 0, rowHeight_ = 1, columns_ = 1;
  std::vector<int> ends_;  // of rows that differ
  int selected_ = 0;
  std::optional<std::string> name_;  // of the selected one
};
}  // namespace panel
