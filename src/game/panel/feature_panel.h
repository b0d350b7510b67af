#pragma once
// What the feature panels (welfare, activities, rankings, auction ...) are made of: a popup with a title, a column of
// tabs that fold out, the page beside it, lists of rows, buttons, rewards and the wait for the server's answer. What is
// drawn and what is tapped are the same areas. Logical pixels, main thread.
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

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

// The open panel has asked its server for rows: that stands in their place, until an answer would be overdue.
void awaitRows();
void rowsArrived();
bool areRowsAwaited();
void paintNoRows(mGraphics& g, const Area& place, const std::string& why);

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
void paintRowBox(mGraphics& g, const Area& box, bool isSelected);

Area buttonIn(const Area& row);  // at its right end, as high as a sub-tab

// An amount or count stands in the corner.
void paintReward(mGraphics& g, const Area& cell, int icon, const std::string& caption);

// An item as it is offered: kind, upgrade, lock, expiry, tier, options, quantity. Null, with all of it read, for an
// unknown kind.
Ref<Item> readItem(myReader& in);

// The details of an item that the panel offers, beside its cell and over the page: until a tap elsewhere, or Escape.
void showDetails(const Ref<Item>& item, const Area& cell);
void paintDetails(mGraphics& g);  // last
bool updateDetails();             // once a tick, before the rest: true while they have the input
bool leaveDetails();              // Escape closes them first; an overlay asks before it hears its keys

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
  // Once a tick, while it has the input: taps, and the keys left and right. True: the player has chosen another page.
  bool update(const Tabs& tabs);
  static Area page();  // what the column leaves of the popup

 private:
  template <class F>
  void eachButton(const Tabs& tabs, F f) const;
  void place(const Tabs& tabs);
  bool choose(int newTab, int newSubTab);
  bool turn(const Tabs& tabs);  // by keys
  Scroll scroll_;
};

// ---- Rows, or the cells of a grid. They scroll by finger and wheel and, with update(), by the keys up and down; a row
// height of 1 scrolls by pixels. From those with choose() keys and taps select one.
class RowList {
 public:
  void place(const Area& view, int count, int rowHeight, int columns = 1);  // before painting and before the input
  void place(const Area& view, const std::vector<int>& heights);            // of rows that differ
  void paint(mGraphics& g, const std::function<void(int index, const Area& place)>& paintRow);  // those to be seen
  int update();          // once a tick, while it has the input: the one that was tapped, or -1
  void turn(int steps);  // as the keys down, or up (below 0), do
  Area row(int index) const;
  Area view() const { return {scroll_.viewX, scroll_.viewY, scroll_.viewW, scroll_.viewH}; }
  void toTop();           // with the first one selected
  void show(int row);     // scrolls there
  void startAt(int row);  // at once, as far as the rows reach
  void shift(int rows);   // the same ones are seen, though as many have come above them, or gone (below 0)
  bool isHeld() const { return scroll_.isDragging; }  // it has the pointer until that is let go
  int offset() const { return scroll_.offsetY; }
  bool canScroll() const { return scroll_.maxY > 0; }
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
