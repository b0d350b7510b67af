#pragma once
// A popup with one list of people, parties or fights: frame, rows of which one is selected, counter, keys and taps.
// Each panel lists itself beside its code:
//   const RowPanel panel({.tag = "friends", .isOpen = GameScr::getIsFriendPanel, ...});
// A row is known by its name, so the selection stays with it when the list changes. Of the running TAB.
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
    void (*setKeys)(const std::string& selected);  // left and centre, empty before; "" when nothing is selected
    void (*paintHead)(mGraphics& g);               // title or tabs
    void (*paintRow)(mGraphics& g, int row, const Area& place);
    const std::string& (*emptyText)();
    void (*paintFoot)(mGraphics& g) = nullptr;  // in place of the counter
    bool (*handle)() = nullptr;                 // what only this panel takes, before the list
    int top = 38, rowHeight = 28;
    bool wraps = false;  // from the last row to the first
  };
  explicit RowPanel(const Kind& kind);
};

namespace GameScr {
constexpr int listWidth = 220, listHeight = 200;

void openListPanel(void (*setOpen)(bool), int width = listWidth, int height = listHeight);
void selectListRow(int row);  // of the open panel: it is scrolled to
}  // namespace GameScr
