#pragma once
// Writes the details of an item, one line below the other. Logical pixels.
#include <string>
#include <vector>

#include "base/ref.h"
#include "ui/area.h"

class Item;
class mFont;
class mGraphics;

class ItemLines {
 public:
  static constexpr int height = 12;
  ItemLines(mGraphics& g, const Area& box);
  void write(const Ref<mFont>& font, const std::string& line);  // wraps a long line; an empty one writes nothing
  void writeIcons(const std::vector<int>& icons);               // a row of small icons
  void write(const Item& item);                                 // all details of an item
  int count() const;

 private:
  mGraphics& g_;
  int x_, top_, width_, y_;
};

std::string priceText(const Item& item);  // the price to buy or to sell the item; empty: none, or not known yet

// Icons of the stars for an upgrade level: level / 2 + 1 full stars, and a half one for odd levels from 3 on. Level 0
// has one empty star. isBright: the bright phase of stars that blink.
std::vector<int> upgradeStars(int level, bool isBright);
