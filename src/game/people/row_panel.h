#pragma once
// For the current account's panels with one list of players, parties or duels. This file handles what they share: the
// frame, the rows, the selection, the counter, keys and taps. Each panel has a row beside its code:
//   const RowPanel friends{{.tag = "friends", .count = count, .nameAt = nameAt, ...}};
// Rows are identified by their names, so the same row stays selected when the list changes.
#include <string>

#include "panel/Panel.h"
#include "ui/area.h"

class mFont;
class mGraphics;

class RowPanel : public Panel {
 public:
  struct Kind {
    const char* tag;
    int width = 220, height = 200;
    bool isOfPlace = false;  // as in Panel::Row
    int (*count)();
    std::string (*nameAt)(int row);
    // Sets the left and centre soft keys, which are empty before the call. selected: name of the selected row, or ""
    void (*setKeys)(const std::string& selected);
    void (*paintHead)(mGraphics& g);  // title or tabs
    void (*paintRow)(mGraphics& g, int row, const Area& place);
    const std::string& (*emptyText)();
    void (*paintFoot)(mGraphics& g) = nullptr;  // null: the number of the selected row is painted
    bool (*handle)() = nullptr;                 // handles input before the list does; true: the input was used
    int top = 38, rowHeight = 28;
    bool wraps = false;  // the key down leads from the last row to the first
  };
  const Kind kind;
  explicit RowPanel(const Kind& kind);
};

namespace GameScr {
void selectListRow(int row);  // selects a row of the open panel and scrolls to it
}  // namespace GameScr
