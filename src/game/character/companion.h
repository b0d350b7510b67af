#pragma once
// A tab about a companion of the shown character: its four pieces of equipment around its picture, the companion
// itself in the last cell, and how it is doing. Logical pixels.
#include <array>
#include <string>

#include "base/array.h"
#include "ui/Action.h"
#include "ui/area.h"

class Char;
class Item;
class mGraphics;

struct CompanionTab {
  int tab;  // a CharTab::Index
  const Array<Ref<Item>>& (*items)(const Char& owner);
  const std::array<int, 4>& (*emptyCells)(Char& owner);  // what is written in them, see mResources::slotNames
  void (*paintPicture)(mGraphics& g, Char& owner, const Item& companion, const Area& place);
  void (*paintState)(mGraphics& g, Char& owner, const Ref<Item>& companion, int x, int y);  // three lines
  std::string noName;
  Action takeOff;  // with the item

  static constexpr int companion = 4;  // its own cell
  void paint(mGraphics& g) const;
  void updateKeys() const;
  void handle() const;
  int slotOf(const Ref<Item>& item) const;  // of the own character; -1: it isn't there any more
};

int valueOf(const Ref<Item>& item, int option);  // 0: it has none
void paintCompanionLine(mGraphics& g, const std::string& name, const std::string& value, int x, int y);
