// What the five buttons of the HUD's second page open.
#include <initializer_list>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "game/events/ClanList.h"
#include "game/events/Ranking.h"
#include "game/hud/hud_touch.h"
#include "game/panel/panels.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "world/Char.h"

namespace {
constexpr int tapTicks = 5;  // the tap that has opened a menu doesn't close it

void openMenu(std::initializer_list<GameCanvas::MenuEntry> entries) {
  GameCanvas::showMenu(entries);
  GameCanvas::getMenu()->outsideTapGuard = tapTicks;
}

void openStore() { openMenu({{"Goosho", 160201}, {"Tiêu Hao", 160202}, {"Y Phục", 160203}, {"Trang sức", 160204}}); }
void openForge() {
  openMenu({{"Nâng cấp", 160101},
            {"Luyện đá", 160102},
            {"Tách", 160103},
            {"Chuyển hóa", 160104},
            {"Luyện ngọc", 160105},
            {"Khảm", 160106},
            {"Gọt ngọc", 160107},
            {"Tháo ngọc", 160108}});
}

void openClan() { Char::ownChar()->clanName.empty() ? ClanList::openClans() : GameScr::openClanPanel(); }
}  // namespace

namespace GameScr {
void openFeature(int index) {
  constexpr void (*features[])() = {Ranking::Open, openStore, openClan, openFriendPanel, openForge};
  if (index >= 0 && index < int(std::size(features))) features[index]();
}
}  // namespace GameScr
