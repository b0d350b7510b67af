#include "login/start_screen.h"

#include "base/guard.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/SelectServerScr.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "platform/mResources.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "ui/NativeTextInput.h"
#include "world/characters/Char.h"
#include "world/people.h"

namespace {
struct State {
  bool isReturnDue = false;  // return to the start screen at the next update
};

// Returns to the start screen. A login form stays open instead, because the player can fill it in without a connection;
// only a registration form over the game is closed.
void toStartScreen() {
  GameCanvas::endDialogs();
  const auto form = as<LoginScr>(GameCanvas::getCurrentScreen());
  if (!form || form->playsInBackground()) ClientManager::currentContext().selectServerScr->switchToMe();
}

void forgetGame() {
  Char::resetForLogin();
  GameScr::clearWorldLists();
  GameCanvas::endDialogs();
  GameCanvas::getMenu()->isShowing = false;
  InfoDlg::hide();
  GameScr::loadCamera();
  GameScr::setCameraX(100);
  GameScr::getPartyMembers().removeAllElements();
  GameScr::getClanMembers().removeAllElements();
  GameScr::getFriends().removeAllElements();
  GameScr::getEnemies().removeAllElements();
  Char::setClan(nullptr);
  GameScr::setCurrentInstance(nullptr);  // the next login gets a new game screen with its own soft keys
}

// resetToLoginScr() takes effect at the next update of the shown account. A background account has no such update and
// would go on playing without a connection, so it is reset at once.
void leaveGame() { ClientManager::isOnScreen() ? GameCanvas::resetToLoginScr() : GameCanvas::resetToLoginTab(); }
const At leaving{Moment::LeaveRequested, "start screen", leaveGame};
}  // namespace

namespace GameCanvas {
void initScreens() {
  auto& context = ClientManager::currentContext();
  context.loginScr = make<LoginScr>();
  context.selectServerScr = make<SelectServerScr>();
}

void resetToLoginScr() {
  setLoading(false);
  tab<State>().isReturnDue = true;
}

void returnIfDue() {
  if (tab<State>().isReturnDue) resetToLoginTab();
}

void resetToLoginTab() {
  tab<State>().isReturnDue = false;
  auto& context = ClientManager::currentContext();
  auto start = context.selectServerScr;
  if (!start) start = make<SelectServerScr>();
  auto login = context.loginScr;
  if (!login) login = make<LoginScr>();
  context.isLoggedIn = false;
  setLoading(false);
  const bool keepsGame = Session_ME::GetCurrent()->wasConnectionLost();
  guard(text("[RESET LOGIN TAB ", context.tabId + 1, "] "), forgetGame);
  if (!keepsGame) context.resetSession();
  context.selectServerScr = start;
  context.loginScr = login;
  context.currentScreen = start;
  if (!ClientManager::isOnScreen()) return;
  GameCanvas::clearPointer();
  NativeTextInput::ClearFocus();
  start->switchToMe();
}

void connect() {
  log(text("[Pelq][CONNECT REQUEST] TAB=", ClientManager::getCurrentTab() + 1, " SERVER=", ServerAddress::getName()));
  Session_ME::GetCurrent()->connect(ServerAddress::getServerHost(), ServerAddress::getServerPort());
}

void showServerUnreachable() { startMessageDlg(mResources::serverBusy, toStartScreen); }
}  // namespace GameCanvas
