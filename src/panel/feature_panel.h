#pragma once
// Parts for the feature panels (welfare, activities, rankings, auction ...): a popup with a title, a column of tabs
// with the page beside it, lists of rows, buttons, rewards, and waiting for a reply of the server. Logical pixels, main
// thread.
#include <cstdint>
#include <string>

#include "base/array.h"
#include "panel/RowList.h"
#include "ui/Scroll.h"
#include "ui/area.h"

class Dialog;
class Item;
class mGraphics;

namespace panel {
Area popupArea();

void paintFrame(mGraphics& g, const std::string& title);
void paintLoading(mGraphics& g, const Area& place);                        // while the content is loaded
void paintHint(mGraphics& g, const Area& place, const std::string& text);  // a text in place of the content

// Call beginLoadingRows() when the open panel has asked the server for its rows, and endLoadingRows() when the rows
// have arrived. Until then, or until the timeout, paintNoRows() shows that the rows are being loaded. Afterwards it
// tells why there are none.
void beginLoadingRows();
void endLoadingRows();
bool areRowsLoading();
void paintNoRows(mGraphics& g, const Area& place, const std::string& why);

// For a panel that isn't in the popup: a place in the middle of the screen, smaller if there is no room.
Area overlayArea(int width, int height);
void paintOverlay(mGraphics& g, const Area& place, const std::string& title);
bool takeCloseKey();  // true: the player has pressed the right soft key or Escape, or tapped the key's button

enum class Look { Normal, Lit, Faint };  // Lit: selected; Faint: the button can't be used now
void paintButton(mGraphics& g, const Area& place, const std::string& caption, Look look = Look::Normal);
void paintRowBox(mGraphics& g, const Area& box, bool isSelected);

Area rowButtonArea(const Area& row);  // the place for a button at the right end of a row

// Paints an icon, with the caption (an amount or a count) in the corner.
void paintReward(mGraphics& g, const Area& cell, int icon, const std::string& caption);

// Shows the details of an item beside its cell, over the page, until the player taps elsewhere or presses Escape.
void showDetails(const Ref<Item>& item, const Area& cell);
void paintDetails(mGraphics& g);  // call it last, because the details are on top
bool updateDetails();             // once a tick, before other input; true: the details were open and used the input
// True: the details were open, and Escape has closed them. A panel with getsAllInput calls it before it handles its own
// keys.
bool closeDetailsOnEscape();

// ---- Tabs one below the other; the sub-tabs of the selected one fold out below it.
struct Tab {
  std::string name;
  Array<std::string> subTabs;
};
using Tabs = Array<Tab>;

class TabColumn {
 public:
  int tab = 0, subTab = 0;
  bool isExpanded = true;

  void reset() { *this = {}; }
  void keepWithin(const Tabs& tabs);  // call it when the tabs have changed, so that the selected one exists
  void paint(mGraphics& g, const Tabs& tabs);
  // Call once a tick to handle taps on the column, and the keys left and right. True: the player has chosen a page,
  // which may be the shown one.
  bool update(const Tabs& tabs);
  static Area page();  // the part of the popup beside the column

 private:
  template <class F>
  void forEachButton(const Tabs& tabs, F f) const;
  void place(const Tabs& tabs);
  bool choose(int newTab, int newSubTab);
  bool turn(const Tabs& tabs);  // handles the keys left and right
  Scroll scroll_;
};

// ---- The lists of the open panel: column 0, and beside it column 1. They start at the top when a panel opens.
RowList& rows(int column = 0);
void showRowsFromTop();

// ---- Waits for a reply of the server. After the timeout the panel can be used again.
class AwaitedReply {
 public:
  void await(int ms = 15000);
  void awaitInDialog(int ms = 15000);  // also shows "please wait" until arrived() is called
  void arrived();
  bool isAwaited() const { return until_ != 0; }
  bool endIfOverdue();  // if the timeout is over, ends the waiting and returns true

 private:
  std::int64_t until_ = 0;
  Ref<Dialog> box_;
};
}  // namespace panel
