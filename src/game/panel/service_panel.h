#pragma once
// The panels with a side of their own and, for most, the player's bag as the other: shops, workshops, the box, trade,
// the stall. What they have in common is done here: the bag, the title's arrows, keys and taps in the cells, the
// details of what is selected, the soft keys. A panel lists itself beside its code:
//   const ServicePanel rows{{.tag = "upgrade", .isOpen = getIsUpgradePanel, .titles = titlesOf<&r::upgradeTabs>,
//                            .blocks = blocks, .key = key, .bagKey = bagKey, .paint = paint}};
// One is open at a time in the running TAB. Logical pixels.
#include <initializer_list>
#include <string>
#include <vector>

#include "game/goods/goods_state.h"
#include "game/items/item_cells.h"
#include "ui/Action.h"
#include "ui/Paint.h"

class Command;
class mGraphics;

template <Array<std::string>* names>
const Array<std::string>* titlesOf() {
  return names;
}

class ServicePanel {
 public:
  // Cells that belong together. The first block of a side has the focus 1, the next 2; the focus 0 is the title.
  struct Block {
    int x = 0, y = 0;  // its corner in the popup
    int columns = 6, rows = 1;
    GameScr::Items items = {};    // cell by cell; missing ones are empty
    int gap = 0;                  // between two columns
    bool isScrolled = false;      // the grid of the whole side, as many rows as it takes: only items counts
    bool hasCounts = true;        // tells how many lie in a cell
    int back = Paint::wellColor;  // of empty cells
  };
  using Key = Ref<Command> (*)(const Ref<Item>& selected);  // null while an empty cell or the title is selected

  struct Row {
    const char* tag;
    bool (*isOpen)();
    const Array<std::string>* (*titles)();  // one for each side; of two, the second is the bag
    std::vector<Block> (*blocks)();         // of the own side
    Key key;                                // the left soft key on the own side
    Key bagKey;                             // and on the bag's
    void (*paint)(mGraphics& g);            // the own side; see paintPanelCells
    GameScr::Refusal refuse = nullptr;      // of workshops: what they don't take of the bag
    bool (*handle)() = nullptr;             // input of its own, before that of the frame. True: it has used it
    void (*onSide)() = nullptr;             // another side is shown
  };
  ServicePanel(std::initializer_list<Row> rows);
};

namespace GameScr {
bool isBagSide();          // of the panel that is open
Ref<Item> selectedItem();  // null: an empty cell, or the title has the focus
void selectPanelCell(int cell, int focus = 1);
void showPanelSide(int side);                               // goes round at the ends
void paintPanelCells(mGraphics& g);                         // frame, title and blocks of a side that doesn't scroll
Ref<Command> chooseKey(Action run, const Ref<Item>& item);  // "Chọn" with that item; null without one
}  // namespace GameScr
