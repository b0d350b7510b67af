// What the five buttons of the HUD's second page open.
#include <initializer_list>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/clan/clan_panel.h"
#include "game/events/ClanList.h"
#include "game/events/Ranking.h"
#include "game/hud/hud_touch.h"
#include "game/people/people_panels.h"
#include "game/shop/shop.h"
#include "game/workshop/workshop_menu.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {
using namespace GameScr;
constexpr int tapTicks = 5;  // the tap that has opened a menu doesn't close it

void openStores() {
  GameCanvas::showMenu({{"Goosho", openStore},
                        {"Tiêu Hao", [] { openShopGroup(1, 0); }},
                        {"Y Phục", [] { openShopGroup(2, 0); }},
                        {"Trang sức", [] { openShopGroup(3, 0); }}});
}
void openClan() { Char::ownChar()->clanName.empty() ? ClanList::openClans() : GameScr::openClanPanel(); }
}  // namespace

namespace GameScr {
void openFeature(int index) {
  constexpr void (*features[])() = {Ranking::Open, openStores, openClan, openFriendPanel, openForge};
  if (index >= 0 && index < int(std::size(features))) features[index]();
  GameCanvas::getMenu()->outsideTapGuard = tapTicks;
}
}  // namespace GameScr
