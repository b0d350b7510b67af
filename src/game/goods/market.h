#pragma once
// The market where players sell items, sorted into categories, for the current account. To get a category, the client
// has to go through the menus of the market keeper. This file answers those menus, so that the player sees only one
// panel.
#include <string>

#include "base/MyVector.h"
#include "base/array.h"
#include "tabs/tab.h"

class Command;
class ItemStands;

namespace GameScr {
using Listings = Array<Ref<ItemStands>>;
#define MARKET_STATE(ROW) ROW(Listings, getMarketItems, setMarketItems, listings, {}) /* of the shown category */
MARKET_STATE(TAB_DECLARE)
bool getIsShinwaMarketPanel();
Array<std::string> marketCategories();  // the captions of the keeper's menu; the usual ones until the player opens it
bool requestMarketCategory(int index);  // false: no such category, or the keeper's menus are already awaited
bool isMarketLoading();                 // the requested category hasn't arrived yet; false after ten seconds
bool answerMarketMenu(const MyVector<Command>& menu);  // true: the menu was handled here and isn't shown
}  // namespace GameScr
