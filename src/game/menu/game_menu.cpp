// The game's main menu and what hangs below it. Entries without code here belong to the panels that they open.
#include <initializer_list>
#include <utility>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "auto/Handle.h"
#include "auto/steps/StepBeside.h"
#include "game/character/own_state.h"
#include "game/hud/hud_touch.h"
#include "game/panel/actions.h"
#include "game/panel/panel_input.h"
#include "game/panel/panel_state.h"
#include "game/panel/panels.h"
#include "game/panel/soft_keys.h"
#include "game/people/zone_list.h"
#include "game/tasks/task_panel.h"
#include "login/LoginScr.h"
#include "login/SelectServerScr.h"
#include "net/Session_ME.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "world/Char.h"
#include "world/Npc.h"

namespace {
namespace r = mResources;
constexpr int settingsShop = 40;
constexpr int lowestToRegister = 3;
constexpr int zoneKeeper = 13, reach = 22;
constexpr int backToStart = 9999, goodbyeMs = 1000;

// These numbers tie the menu entries to the rows at the end. Some are used by other files too:
// protection equals openMenu in account_protection.cpp, so changing one side alone breaks the
// entry.
enum Action {
  mainMenu = 11000,
  ownPanel = 110001,
  map = 110002,
  general = 110003,
  leave = 110004,
  features = 110006,
  zoneList = 110016,
  messages = 110018,
  die = 110023,
  zones = 110024,
  autoMenu = 110025,
  leaveAgreed = 1100041,
  party = 1100062,
  friends = 1100063,
  enemies = 1100064,
  pkMenu = 1100065,
  protection = 1100067,
  automatic = 1100068,
  pkNormal = 11000651,
  pkFaction = 11000652,
  pkMassacre = 11000653,
  quests = 1100032,
  verifyAccount = 1100181,
  registerAccount = 1100182
};

void openMainMenu() {
  // Only a guest account from level 3 on gets the action behind this entry; for others it carries
  // 0, which has no row here.
  const bool mayRegister = Char::ownChar()->level >= lowestToRegister && SelectServerScr::isGuestAccount();
  GameCanvas::showMenu({{r::gameMenu[1], ownPanel},
                        {r::gameMenu[19], autoMenu},
                        {r::gameMenu[3], general},
                        {r::gameMenu[6], features},
                        {r::gameMenu[18], messages},
                        {r::gameMenu[20], die},
                        {r::gameMenu[16], zones},
                        {"Xác thực tài khoản", mayRegister ? verifyAccount : 0},
                        {r::gameMenu[4], leave}});
}

void openFeatures() {
  GameCanvas::showMenu({{r::selfMenu[6], protection},
                        {r::selfMenu[3], party},
                        {r::selfMenu[1], friends},
                        {r::selfMenu[2], enemies},
                        {r::selfMenu[0], pkMenu},
                        {r::selfMenu[7], automatic}});
}

void openPkModes() {
  // The third caption is skipped. The captions' indices 0, 1 and 3 are also the modes that the
  // rows send, so the two must be changed together.
  GameCanvas::showMenu({{r::pkModes[0], pkNormal}, {r::pkModes[1], pkFaction}, {r::pkModes[3], pkMassacre}});
}

// The mode is a template argument, so that each instance fits a row that passes only the entry's
// Value.
template <int mode>
void setPkMode(const Value&) {
  Service::GetCurrent()->setPkMode(mode);
}

void suicide() {
  Handle::Notify(r::gameMenu[20]);
  Handle::Suicide();
}

// The zones are changed at their keeper's: a short walk, when there is one.
void goToZones() {
  // Without a keeper on the map the walk is left out, and the list is requested all the same.
  if (const auto keeper = Char::findNearestNpc(zoneKeeper)) StepBeside(keeper->x, keeper->y, reach);
  GameScr::requestZoneList();
}

// ---- Leaving the game and keeping the character
void askLeave() { GameCanvas::ask(r::askExit, make<Command>(r::yes, leaveAgreed)); }

// Runs after the player has said yes to askLeave(). The wait dialog goes up before the session is
// closed, and backToStart follows 1000 ms later through the timer.
void logOut() {
  GameCanvas::startWaitDlg();
  Session_ME::GetCurrent()->close();
  Timer::schedule(backToStart, goodbyeMs);
}

// First half of registering: the verification entry leads here, and only agreeing sends
// registerAccount, which runs startRegistration().
void askRegister() {
  GameCanvas::ask(r::askRegisterToKeepCharacter, make<Command>(r::continueCaption, registerAccount));
}
void startRegistration() {
  // The question is still open at this point and has to go before the login screen takes over.
  GameCanvas::endDialog();
  LoginScr::getInstance()->switchToMeInMode(true);
}

// Where the soft keys are touched the left one is no menu: it has a key of its own.
bool pressMenuKey() {
  constexpr int menuKey = 29;  // F3
  // Reading the key also clears it, so one press can't open the menu twice. This comes before the
  // panel check: a press while a panel is open is used up, too, and doesn't open the menu later
  // when the panel closes.
  if (!std::exchange(GameCanvas::pressedKeys()[menuKey], false)) return false;
  if (GameScr::isAnyPanelOpen()) return false;
  openMainMenu();
  // True tells the caller that the key was used; both ways out above report false.
  return true;
}
// The condition holds at all times, as pressMenuKey() itself checks for open panels.
const PanelInput keys{{PanelInput::First, "menu key", [] { return true; }, pressMenuKey}};

// zones and zoneList end in the same request, but only zones walks to the keeper first. The pk
// rows pass their mode at compile time, and leave only asks: the logout hangs on leaveAgreed.
const Actions rows{{mainMenu, [](auto&) { openMainMenu(); }},
                   {ownPanel, [](auto&) { GameScr::openOwnCharPanelFromMenu(); }},
                   {autoMenu, [](auto&) { GameScr::isQuickMenuOpen = true; }},
                   {general, [](auto&) { GameScr::openGeneralMenu(); }},
                   {features, [](auto&) { openFeatures(); }},
                   {messages, [](auto&) { GameScr::openMessages(); }},
                   {die, [](auto&) { suicide(); }},
                   {zones, [](auto&) { goToZones(); }},
                   {zoneList, [](auto&) { GameScr::requestZoneList(); }},
                   {pkMenu, [](auto&) { openPkModes(); }},
                   {pkNormal, setPkMode<0>},
                   {pkFaction, setPkMode<1>},
                   {pkMassacre, setPkMode<3>},
                   {automatic, [](auto&) { GameScr::openShop(settingsShop); }},
                   {quests, [](auto&) { GameScr::openTaskPanel(); }},
                   {leave, [](auto&) { askLeave(); }},
                   {leaveAgreed, [](auto&) { logOut(); }},
                   {verifyAccount, [](auto&) { askRegister(); }},
                   {registerAccount, [](auto&) { startRegistration(); }}};
}  // namespace

// Shows the same menu as the mainMenu row. The quick menu is opened by the autoMenu row instead,
// which only sets its flag.
void GameScr::openAutoMenu() { openMainMenu(); }
