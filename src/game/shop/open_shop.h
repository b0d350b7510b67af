#pragma once
// Opens shops, and other panels that the server knows by a number, and tells which shop is open. For the current
// account. Most shops show the player's bag as their second side; the store has four sides with goods instead.
#include <string>

#include "base/array.h"

namespace GameScr {
void openShop(int type);  // type: number of the shop or panel

struct Shop {
  int type;                          // number of the shop, as the server knows it
  const Array<std::string>* titles;  // one for each side; if there are two, the second is the bag
  int side = -1;                     // which side of the store this shop is; -1: it isn't part of the store
  int goodsOf = 0;                   // number of the shop whose goods it sells; 0: its own
  bool isStill = false;              // the goods are painted without animation
  int goods() const { return goodsOf ? goodsOf : type; }
};
const Shop* findShop(int type);  // null: no shop has that number
const Shop* openedShop();        // null: no shop is open
}  // namespace GameScr

// Lets openShop() open a panel. The row stands beside the panel's code:
//   const PanelNumber number{36, openStall};
class PanelNumber {
 public:
  PanelNumber(int number, void (*open)());
};
