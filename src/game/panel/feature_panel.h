#pragma once
// What the feature panels (welfare, activities, rankings, auction ...) are made of: a popup with a title, a column of
// tabs that fold out, the page beside it, lists of rows, buttons, rewards and the wait for the server's answer. What is
// drawn and what is tapped are the same areas. Logical pixels, main thread.
#include <cstdint>
#include <functional>
#include <string>

#include "base/array.h"
#include "ui/Scroll.h"
#include "ui/area.h"

class Command;
class Dialog;
class Item;
class mGraphics;
class myReader;

namespace panel {
// In place of what is open, with "close" on the right soft key and nothing on the others.
void open(void (*setOpen)(bool), int width, int height);
Area popup();

void paintFrame(mGraphics& g, const std::string& title);
void paintLoading(mGraphics& g, const Area& place);                        // its content is awaited
void paintHint(mGraphics& g, const Area& place, const std::string& text);  // in place of content

// An overlay stands in the middle, above the soft keys, with its title inside. It has all input (PanelInput::Alone),
// and is open as long as the right soft key is its own: whatever else opens or closes panels ends it.
class Overlay {
 public:
  void open();  // in place of what is open
  void close();
  bool isOpen() const;

 private:
  Ref<Command> closeKey_;
};
Area overlay(int width, int height);  // as much of it as the screen has room for
void paintOverlay(mGraphics& g, const Area& place, const std::string& title);
bool takeClose();  // the right soft key or Escape

enum class Look { Normal, Lit, Faint };  // Lit: selected; Faint: can't be used now
void paintButton(mGraphics& g, const Area& place, const std::string& caption, Look look = Look::Normal);

Area buttonIn(const Area& row);  // at its right end, as high as a sub-tab

// An amount or count stands in the corner.
void paintReward(mGraphics& g, const Area& cell, int icon, const std::string& caption);

// An item as it is offered: kind, upgrade, lock, expiry, tier, options, quantity. Null, with all of it read, for an
// unknown kind.
Ref<Item> readItem(myReader& in);

// The details of an item that the panel offers, over the page until a tap beside them.
void showDetails(const Ref<Item>& item);
void paintDetails(mGraphics& g);  // last
bool updateDetails();             // once a tick, before the rest: true while they have the input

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
  void keepWithin(const Tabs& tabs);  // after the list has changed
  void paint(mGraphics& g, const Tabs& tabs);
  bool update(const Tabs& tabs);  // once a tick, while it has the input. True: the player has chosen another page
  static Area page();             // what the column leaves of the popup

 private:
  template <class F>
  void eachButton(const Tabs& tabs, F f) const;
  void place(const Tabs& tabs);
  bool choose(int newTab, int newSubTab);
  Scroll scroll_;
};

// ---- Rows of one height that scroll by finger, wheel and the keys up and down. A row height of 1 scrolls by pixels.
class RowList {
 public:
  void place(const Area& view, int count, int rowHeight);  // before painting and before update
  void paint(mGraphics& g, const std::function<void(int row, const Area& place)>& paintRow);  // those to be seen
  int update();          // once a tick, while it has the input: the row that was tapped, or -1
  void turn(int steps);  // as the keys down, or up (below 0), do
  Area row(int index) const;
  void toTop() { scroll_.clear(), scroll_.resetTouch(); }
  void show(int row) { scroll_.moveTo(row * scroll_.itemSize); }  // scrolls there
  void startAt(int row);                                          // at once, as far as the rows reach
  void shift(int rows);  // the same ones are seen, though as many have come above them, or gone (below 0)
  bool isHeld() const { return scroll_.isDragging; }  // it has the pointer until that is let go
  int offset() const { return scroll_.offsetY; }
  bool canScroll() const { return scroll_.maxY > 0; }
  bool isAtEnd() const { return scroll_.targetY >= scroll_.maxY - 24; }
  void paintBar(mGraphics& g) const;  // paint() draws it, too

 private:
  Scroll scroll_;
};

// Those of the open panel, the second for what stands beside the first. They begin at the top in each panel.
RowList& rows(int column = 0);
void showRowsFromTop();

// ---- An answer of the server: asked for once, and one that never comes leaves the panel usable.
class Answer {
 public:
  void await(int ms = 15000);
  void awaitInDialog(int ms = 15000);  // "please wait", which arrived() closes
  void arrived();
  bool isAwaited() const { return until_ != 0; }
  bool isOverdue();  // true once; it is awaited no longer then

 private:
  std::int64_t until_ = 0;
  Ref<Dialog> box_;
};
}  // namespace panel
