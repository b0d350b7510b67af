#pragma once
// A tab of the character panel about a mount or a beast: its four pieces of equipment, the companion itself in the last
// cell, and its condition. Logical pixels.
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
  const std::array<int, 4>& (*emptyCells)(Char& owner);  // texts for empty cells, as indexes of mResources::slotNames
  void (*paintPicture)(mGraphics& g, Char& owner, const Item& companion, const Area& place);
  void (*paintState)(mGraphics& g, Char& owner, const Ref<Item>& companion, int x, int y);  // in three lines
  std::string nameIfEmpty;
  Action takeOff;  // its parameter is the item

  static constexpr int companion = 4;  // index of the cell with the companion itself
  void paint(mGraphics& g) const;
  void updateKeys() const;
  void handle() const;
  int slotOf(const Ref<Item>& item) const;  // the item's slot at the player's own character; -1: not worn any more
};

int optionValue(const Ref<Item>& item, int option);  // the value of an option; 0: no item or no such option
void paintCompanionLine(mGraphics& g, const std::string& name, const std::string& value, int x, int y);
