#pragma once
// The shops that sell goods, one open at a time in the running TAB: what it sells on the first side of its panel, and
// the player's bag on the other. The store has four kinds of goods in place of the bag.
#include <string>

#include "game/goods_state.h"

namespace GameScr {
struct Shop {
  int type;  // of its goods, see shopItems
  bool (*isOpen)();
  const Array<std::string>* titles;
  const Array<std::string>* bagTitles;  // null: it shows no bag
};
const Shop* openedShop();   // null: none, or a service that sells nothing
bool isBagSide();           // of the shop that is open
Ref<Item> selectedGoods();  // of the side that is shown; null for an empty cell
int countShopCells();

// Several shops in one panel: 1 medicine and food, 2 clothes for the own gender, 3 equipment. Others: nothing happens.
void openShopGroup(int group, int index);
int countShopsInGroup(int group);

void showShopSide(int side);  // goes round at the ends
void selectShopCell(int cell);
}  // namespace GameScr
