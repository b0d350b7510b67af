#pragma once
// What there is to tell about an item, one line below the other. Logical pixels.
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
  void write(const Ref<mFont>& font, const std::string& line);  // long ones take several; an empty one none
  void writeIcons(const std::vector<int>& icons);               // small ones in a row
  void write(const Item& item);                                 // all of it
  int count() const;

 private:
  mGraphics& g_;
  int x_, top_, width_, y_;
};

std::string priceText(const Item& item);  // what a shop takes or gives for it; empty: nothing
bool lastsFromNow(const Item& item);  // its expiry is a duration: it isn't anybody's yet, or lies in a clan's storage

// The stars of a piece of equipment: one for every second level, and one for the level between.
std::vector<int> upgradeStars(int level, bool isBright);
