#pragma once
// The market behind its keeper: what there is of each kind of goods. The player sees one panel; the menus of the keeper
// that lie between are answered here. Of the running TAB.
#include <string>

#include "base/MyVector.h"
#include "game/goods/goods_state.h"

class Command;

namespace GameScr {
Array<std::string> marketCategories();  // as the keeper names them
bool requestMarketCategory(int index);  // false, and nothing done, while another one is on its way
bool isMarketAwaited();                 // its goods are not here yet
void showMarket(int category, const Stands& listings);
bool answerMarketMenu(const MyVector<Command>& menu);  // true: taken, the player is not asked
}  // namespace GameScr
