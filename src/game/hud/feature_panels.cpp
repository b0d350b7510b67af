// What the five buttons of the HUD's second page open.
#include <initializer_list>

#include "app/GameCanvas.h"
#include "game/GameScr.h"
#include "game/hud_touch.h"
#include "game/panel_state.h"
#include "game/panels.h"
#include "net/Service.h"
#include "panels/feature_panel.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/Menu.h"
#include "ui/Scroll.h"
#include "world/Char.h"

namespace {
constexpr int refreshClansAction = 99901;
constexpr int tapTicks = 5;  // the tap that has opened a menu doesn't close it

void openMenu(std::initializer_list<std::pair<const char*, int>> entries) {
  MyVector<Command> commands;
  for (auto& [caption, action] : entries) commands.addElement(make<Command>(caption, action));
  GameCanvas::getMenu()->startAt(commands);
  GameCanvas::getMenu()->outsideTapGuard = tapTicks;
}

void openRanking() {
  panel::open(GameScr::setIsRankingPanel, 390, 220);
  Service::GetCurrent()->requestRankingConfig();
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

void openClanList() {
  panel::open(GameScr::setIsClanListPanel, 350, 240);
  GameScr::setListSelect(0);
  GameScr::setListCount(0);
  GameScr::getPanelScroll().clear();
  GameScr::instance()->left = make<Command>(mResources::refresh, refreshClansAction);
  Service::GetCurrent()->requestClanList();
}
void openClan() {
  GameScr::setPanelTab(0);
  if (Char::ownChar()->clanName.empty()) openClanList();
  else GameScr::openClanPanel();
}
}  // namespace

namespace GameScr {
void openClanPanel() {
  panel::open(setIsClanPanel, 350, 200);
  Service::GetCurrent()->requestClanInfo();
}

void openFeature(int index) {
  constexpr void (*features[])() = {openRanking, openStore, openClan, openFriendPanel, openForge};
  if (index >= 0 && index < int(std::size(features))) features[index]();
}
}  // namespace GameScr
