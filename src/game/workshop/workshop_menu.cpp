/*
 * Shows the forge menu and opens the workshop that the player picks. An entry either opens a panel
 * by its number or leads to a second menu, as for upgrading and refining stones.
 */
#include <initializer_list>

#include "game/shop/open_shop.h"
#include "game/workshop/workshop_menu.h"
#include "platform/bilingual.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
namespace r = mResources;

// Menu entries here are functions without parameters, so the panel number is a template argument:
// open<13> is a function of its own that calls openShop(13).
template <int type>
void open() {
  openShop(type);
}

void explainUpgrade() { GameCanvas::startOKDlg(r::upgradeGuide); }

void chooseUpgrade() {
  GameCanvas::showMenu(
      {{r::normal, open<ShopId::upgrade>}, {r::careful, open<ShopId::carefulUpgrade>}, {r::guide, explainUpgrade}});
}

void chooseStoneRefine() { GameCanvas::showMenu({{r::yen, open<12>}, {r::xu, open<11>}}); }
}  // namespace

void GameScr::openWorkshopMenu() {
  GameCanvas::showMenu({{r::upgradeTabs[0], chooseUpgrade},
                        {r::stoneRefineTabs[0], chooseStoneRefine},
                        {r::split, open<13>},
                        {r::transformTabs[0], open<33>},
                        {r::gemRefineTabs[0], open<46>},
                        {bilingual("Khảm", "Socket"), open<47>},
                        {r::gemCutTabs[0], open<49>},
                        {r::gemRemoveTabs[0], open<50>}});
}
