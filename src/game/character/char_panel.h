#pragma once
// The character panel: a row of tabs about one character, GameScr::getViewedChar(). Each tab registers itself beside
// its code. The row shows the registered tabs that getCharPanelTabs() lists.
//   const CharTab rows{{CharTab::Bag, paint, updateKeys, handle}};
#include <initializer_list>
#include <span>
#include <vector>

#include "base/ref.h"

class Char;
class mGraphics;
struct Area;

class CharTab {
 public:
  enum Index { Bag, Skills, Potential, Information, Equipment, Mount, Beast };
  struct Row {
    Index index;
    void (*paint)(mGraphics& g);  // paints the content; the frame and the row of tabs are there already
    void (*updateKeys)();         // sets the soft keys for the selected cell; left and centre are empty before the call
    void (*handle)();             // each tick: the keys and taps that the row of tabs hasn't used
  };
  CharTab(std::initializer_list<Row> rows);
};

namespace GameScr {
bool getIsCharPanel();
Ref<Char> getViewedChar();  // the character that the panel shows
void setViewedChar(Ref<Char> c);
std::span<const int> getCharPanelTabs();     // fewer for the character of another player
std::vector<int> shownCharTabs();            // from left to right
const CharTab::Row* findCharTab(int index);  // null: not registered
void showBeastItems();                       // goes back to the first page of the beast tab
void openOwnCharPanelAt(int tab);
void showCharTab(int tab);                  // with no cell selected
void selectCharCell(int cell);              // -1: back to the tab row
bool moveCharCell(int count, int columns);  // with the direction keys; true if the selection has changed
bool isOwnCharShown();
// Writes into an empty cell what belongs there; slot: index of mResources::slotNames.
void paintSlotName(mGraphics& g, int slot, const Area& place);
void openViewedCharPanel();  // opens the panel for GameScr::getViewedChar()
void openOwnCharPanel();     // opens the tab with the bag
void openOwnCharPanelFromMenu();
}  // namespace GameScr
