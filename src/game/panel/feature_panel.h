#pragma once
// What the feature panels (welfare, activities, rankings, auction ...) are made of: a popup with a title, a column of
// tabs that fold out, the page beside it, lists of rows, buttons, rewards and the wait for the server's answer. What is
// drawn and what is tapped are the same areas. Logical pixels, main thread.
#include <cstdint>
#include <string>

#include "base/array.h"
#include "game/panel/RowList.h"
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

// ---- The rows of the open panel, the second for what stands beside the first. They begin at the top in each panel.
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
