#pragma once
// The character panel: a row of tabs about who is shown in it (GameScr::getViewedChar). Each tab lists itself beside
// its code; one that nobody has listed isn't offered.
//   const CharTab rows{{CharTab::Bag, paint, updateKeys, handle}};
#include <initializer_list>
#include <vector>

class mGraphics;
struct Area;

class CharTab {
 public:
  enum Index { Bag, Skills, Potential, Information, Equipment, Mount, Beast };
  struct Row {
    Index index;
    void (*paint)(mGraphics& g);
    void (*updateKeys)();  // the soft keys for what is selected; left and centre are empty before
    void (*handle)();      // the keys and taps of one tick, while the tab row doesn't have them
  };
  CharTab(std::initializer_list<Row> rows);
};

namespace GameScr {
std::vector<int> shownCharTabs();            // in their order
const CharTab::Row* findCharTab(int index);  // null: nobody has listed it
void showBeastItems();                       // the first page of its tab
void openOwnCharPanelAt(int tab);
void showCharTab(int tab);                  // nothing selected
void selectCharCell(int cell);              // -1: back to the tab row
bool moveCharCell(int count, int columns);  // by the direction keys. True: another cell is selected
bool isOwnCharShown();
void paintSlotName(mGraphics& g, int slot, const Area& place);  // what belongs there, see mResources::slotNames
void openViewedCharPanel();                                     // the character panel, on getViewedChar()
void openOwnCharPanel();                                        // the bag
void openOwnCharPanelFromMenu();
}  // namespace GameScr
