// The main menu with its submenus, and leaving the game. The menus and panels that it opens are beside their features.
#include <initializer_list>
#include <memory>

#include "auto/Handle.h"
#include "auto/steps/MoveNextTo.h"
#include "game/character/char_panel.h"
#include "game/character/own_state.h"
#include "game/clan/clan_panel.h"
#include "game/events/Ranking.h"
#include "game/events/activities.h"
#include "game/events/auction_panel.h"
#include "game/events/gift_codes.h"
#include "game/events/welfare.h"
#include "game/goods/lucky_wheel.h"
#include "game/people/people_panels.h"
#include "game/people/zone_list.h"
#include "game/settings/settings.h"
#include "game/shop/open_shop.h"
#include "game/shop/shop_groups.h"
#include "game/tasks/task_panel.h"
#include "game/workshop/workshop_menu.h"
#include "game/world_map/MapScr.h"
#include "net/Session_ME.h"
#include "panel/GameScr.h"
#include "panel/pinned_panel.h"
#include "platform/RMS.h"
#include "platform/Sound.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "screen/menu/account_protection.h"
#include "screen/menu/error_report.h"
#include "screen/menu/game_menu.h"
#include "screen/menu/quick_menu.h"
#include "settings/ClientSettings.h"
#include "social/chat_blocking.h"
#include "social/chat_line.h"
#include "social/messages/open_messages.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/characters/Npc.h"
#include "world/kinds.h"

namespace {
using namespace GameScr;
namespace r = mResources;
void openCharacterMenu();
void openPkModes();
void goToZoneKeeper();
void askLeave();
void logOut();
// The pause between closing the connection and announcing that the player leaves.
constexpr int leaveDelayMs = 1000;

// Chooses the tab before the settings open, so that they can start with automatic play.
void openAutoPlaySettings() {
  setSettingsTab(Settings::Auto);
  openShop(ShopId::settings);
}

// The rows have an order of their own, which isn't that of selfMenu. The index picks only the
// caption, so a row can be moved without touching the texts.
void openCharacterMenu() {
  GameCanvas::showMenu({{r::selfMenu[6], openAccountProtection},
                        {r::selfMenu[3], openPartyPanel},
                        {r::selfMenu[1], openFriendPanel},
                        {r::selfMenu[2], openEnemyPanel},
                        {r::selfMenu[0], openPkModes},
                        {r::selfMenu[7], openAutoPlaySettings}});
}

// The mode is a template parameter, so that each mode becomes a function without arguments, which
// a menu row can take directly.
template <int mode>
void setPkMode() {
  Service::GetCurrent()->setPkMode(mode);
}

// The number in setPkMode is sent to the server and is also the index of its caption. Keep the two
// equal in each row. Mode 2 isn't offered here.
void openPkModes() {
  GameCanvas::showMenu({{r::pkModes[0], setPkMode<0>}, {r::pkModes[1], setPkMode<1>}, {r::pkModes[3], setPkMode<3>}});
}

// Changes the setting at once and saves it too. Off is saved as 2, not as 0, so code that reads
// "isSoftKey" has to tell 1 from 2.
void setTouchKeys(bool on) {
  ClientSettings::getPreferences().isTouchKey = on;
  RMS::saveInt8("isSoftKey", on ? 1 : 2);
}

void showOptionsMenu() {
  GameCanvas::showMenu({{r::touchKeys, [] { setTouchKeys(true); }},
                        {r::analogStick, [] { setTouchKeys(false); }},
                        {Sound::isEnabled() ? r::soundOff : r::soundOn, [] { Sound::setEnabled(!Sound::isEnabled()); }},
                        {r::blockMessages, openChatBlocking},
                        {r::reportToAdminCaption, openErrorReport}});
}

void openGeneralMenu() {
  GameCanvas::showMenu({{r::mapMenu[0], openWorldMap},
                        {r::mapMenu[1], openTaskPanel},
                        {r::mapMenu[2], openClanMenu},
                        {r::luckyWheel, [] { openLuckyWheel(0); }},
                        {r::configuration, showOptionsMenu},
                        {"Phúc lợi", openWelfare},
                        {"Hoạt động", openActivities},
                        {"Đấu giá", openAuction},
                        {"Gift code", openGiftCode},
                        {r::rankings, Ranking::Open},
                        {"Cửa hàng", openStoreMenu},
                        {"Lò rèn", openWorkshopMenu}});
}

// Requests the list of zones. If the map has a zone keeper, the character goes there first, because zones are
// changed there.
void goToZoneKeeper() {
  // Without a zone keeper on the map the pointer is null and the walk is left out. The list is
  // requested in both cases.
  if (const auto keeper = Char::findNearestNpc(NpcId::zoneKeeper)) MoveNextTo(keeper->x, keeper->y);
  GameScr::requestZoneList();
}

// ---- Leaving the game
void askLeave() { GameCanvas::ask(r::askExit, make<Command>(r::yes, logOut)); }

// Leaves in a fixed order: let the waiting messages go out, close the connection, pause for a
// second, then raise LeaveRequested. The flag is read only once, after the first wait. If the
// player cancels before that, the connection stays open; a later cancel changes nothing. The
// pointer is taken by value, so that the flag lives as long as the routine does.
Routine leaveSoon(std::shared_ptr<const bool> isCancelled) {
  co_await GameScr::waitUntilSent();
  if (*isCancelled) co_return;
  Session_ME::GetCurrent()->close();
  co_await ms(leaveDelayMs);
  runEvent(Moment::LeaveRequested);
}

// The flag is shared between the dialog's cancel action and the routine, which both go on after
// this function has returned. A local bool captured by reference would be gone by then.
void logOut() {
  const auto isCancelled = std::make_shared<bool>(false);
  GameCanvas::startCancelDlg(r::pleaseWait, [=] { *isCancelled = true; });
  start(leaveSoon(isCancelled));
}

}  // namespace

// The function pointer `registration` is called each time the menu is built, so the row follows
// the present state of the account. It must have been set before this menu is first opened,
// because it's called here without a check for null.
void GameScr::openMainMenu() {
  GameCanvas::showMenu({{r::gameMenu[1], openOwnCharPanelFromMenu},
                        {r::gameMenu[19], openQuickMenu},
                        {r::gameMenu[3], openGeneralMenu},
                        {r::gameMenu[6], openCharacterMenu},
                        {r::gameMenu[18], openMessages},
                        {r::gameMenu[20], Handle::AskSuicide},
                        {r::gameMenu[16], goToZoneKeeper},
                        {r::accountVerification, registration()},
                        {r::gameMenu[4], askLeave}});
}
