#pragma once
// For panels with cells on one side and, for most, the player's bag on the other: shops, workshops, the chest, trade,
// the stall, the auto-use list. This file handles what they share: the bag, the title's arrows, keys and taps in the
// cells, the details of the selected item, the soft keys. Each panel has a row beside its code:
//   const ServicePanel chest{{.tag = "chest", .titles = titlesOf<&r::itemBoxTabs>, .blocks = blocks, .key = key,
//                             .bagKey = bagKey, .paint = paint}};
// The functions below are about the open panel of the current account. Logical pixels.
#include <string>
#include <vector>

#include "panel/Panel.h"
#include "panel/items/item_cells.h"
#include "panel/items/items.h"
#include "ui/Action.h"
#include "ui/Paint.h"

class Command;
class mGraphics;

template <const Array<std::string>* names>
const Array<std::string>* titlesOf() {
  return names;
}

class ServicePanel : public Panel {
 public:
  // Cells that belong together. The focus (getPanelFocus) is 1 in the first block of a side, 2 in the next, and so on;
  // it is 0 on the title.
  struct Block {
    int x = 0, y = 0;  // top left corner of the block, relative to that of the popup
    int columns = 6, rows = 1;
    GameScr::Items items = {};             // one for each cell; further cells are empty
    int gap = 0;                           // pixels between two columns
    bool isScrolled = false;               // a grid that fills the side; `rows` isn't used
    bool hasCounts = true;                 // shows the quantity of an item
    int backColor = Paint::listBackColor;  // colour behind the cells
  };
  using Key = Ref<Command> (*)(const Ref<Item>& selected);  // selected: null on an empty cell or the title

  struct Kind {
    const char* tag;
    int width = 310, height = 212;              // with room for the details of an item beside the cells
    bool isTall = false;                        // the grid fills the popup, and there is no money below it
    bool isOfPlace = true;                      // as in Panel::Row
    bool (*canPin)() = nullptr;                 // as in Panel::Row
    const Array<std::string>* (*titles)();      // a title for each side; if there are two sides, the second is the bag
    bool hasTabs = false;                       // shows both titles as tabs; more than two titles always are tabs
    bool (*paintTabs)(mGraphics& g) = nullptr;  // paints other tabs instead of the titles, or returns false
    std::vector<Block> (*blocks)();             // the blocks of the panel's own side
    Key key;                                    // the left soft key on the own side
    Key bagKey;                                 // the left soft key on the bag's side
    void (*paint)(mGraphics& g);                // paints the own side; see paintPanelCells
    GameScr::Refusal refuse = nullptr;          // for workshops and the stall: why an item of the bag can't be put in
    bool (*handle)() = nullptr;       // handles input before the title and the cells do; true: the input was used
    void (*sideChanged)() = nullptr;  // called when another side is shown
    void (*closing)() = nullptr;      // as in Panel::Row
    bool (*requestDetails)(const Item& item) = nullptr;  // as in Panel::Row
    std::string (*bagHint)() = nullptr;                  // the text on the bag's side while no item is selected
    const std::string* hint = nullptr;  // a text that blinks between the xu and the yên on the bag's side
  };
  const Kind kind;
  explicit ServicePanel(const Kind& kind);
};

namespace GameScr {
bool isBagSide();          // true: the open panel shows the bag
Ref<Item> selectedItem();  // null: an empty cell, or the title has the focus
void selectPanelCell(int cell, int focus = 1);
void showPanelSide(int side);        // after the last side comes the first
void paintPanelCells(mGraphics& g);  // paints frame, title and cells of a side that doesn't scroll
Ref<Command> chooseKey(Action run, const Ref<Item>& item);  // a command "Chọn" for that item; null if item is null
}  // namespace GameScr
