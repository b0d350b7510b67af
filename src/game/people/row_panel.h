#pragma once
// For the current account's panels with one list of players, parties or duels. This file handles what they share: the
// frame, the rows, the selection, the counter, keys and taps. Each panel is described beside its own code:
//   const RowPanel panel({.tag = "friends", .isOpen = GameScr::getIsFriendPanel, ...});
// Rows are identified by their names, so the same row stays selected when the list changes.
#include <string>

#include "ui/area.h"

class mFont;
class mGraphics;

class RowPanel {
 public:
  struct Kind {
    const char* tag;
    bool (*isOpen)();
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
  explicit RowPanel(const Kind& kind);
};

namespace GameScr {
constexpr int listWidth = 220, listHeight = 200;

void openListPanel(void (*setOpen)(bool), int width = listWidth, int height = listHeight);
void selectListRow(int row);  // selects a row of the open panel and scrolls to it
}  // namespace GameScr
