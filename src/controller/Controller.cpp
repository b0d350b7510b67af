#include "controller/Controller.h"

#include <array>
#include <utility>

#include "base/guard.h"
#include "base/text.h"
#include "controller/map_template.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/SelectServerScr.h"
#include "login/start_screen.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "settings/ClientSettings.h"
#include "social/chat_line.h"
#include "tabs/ClientManager.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "ui/MsgDlg.h"
#include "world/characters/Char.h"

namespace {
std::string failureTag(int tab, Cmd command) {
  if (firstByte(command) == -124) return text("[SUB COMMAND NEW ERROR] ", nameOf(command), " ");
  return text("[Controller] tab=", tab + 1, " ", nameOf(command), " cmd=", firstByte(command), " ");
}

// Starts reconnecting if the player's settings allow it and the account was playing or reconnecting. False:
// the player has to log in again.
bool startReconnecting(const char* event, int tab) {
  logError(text(event, tab + 1));
  auto& reconnect = Reconnect::current();
  const bool wasPlaying = ClientManager::currentContext().isLoggedIn || reconnect.isOn();
  if (!wasPlaying || !ClientSettings::getPreferences().autoReconnect) return false;
  reconnect.begin();
  return true;
}

// True if the start screen or a login form is open, without a "please wait" box. Both stay open without a connection,
// because the next login connects again. The form of a guest who registers while playing doesn't count: the game behind
// it is lost.
bool isAtLoginForm() {
  const auto screen = GameCanvas::getCurrentScreen();
  if (GameCanvas::isWaiting() || !screen || screen->playsInBackground()) return false;
  return as<SelectServerScr>(screen) || as<LoginScr>(screen);
}

// Ends a registration that waits for its reply. The form keeps what was typed, so that the player can try again. True:
// the lost connection needs no further handling.
bool failRegistration() {
  const auto login = LoginScr::getInstance();
  if (!login || !login->isRegistering) return false;
  login->registrationFailed();
  if (login->playsInBackground()) return false;  // the guest's game was lost as well
  GameCanvas::startOKDlg(mResources::serverBusy);
  return true;
}

// The text of the open notice, or nothing. If the server has closed the connection, the notice probably tells why.
std::string openNoticeText() {
  const auto dialog = as<MsgDlg>(GameCanvas::getCurrentDialog());
  if (!dialog || dialog->isWait || dialog->left) return "";
  return dialog->getText() + "\n";
}
}  // namespace

Ref<Controller> Controller::Get(int tab) {
  static std::array<Ref<Controller>, ClientManager::tabCount> all;
  auto& slot = all[ClientManager::isValidTab(tab) ? std::size_t(tab) : 0];
  if (!slot) slot = make<Controller>(ClientManager::isValidTab(tab) ? tab : 0);
  return slot;
}
Ref<Controller> Controller::GetCurrent() { return Get(ClientManager::getCurrentTab()); }

void Controller::onMessage(Ref<Message> message) {
  if (!message || message->getTab() != tab || waitsForMap(message)) return;
  const bool before = std::exchange(GameCanvas::isHandlingServerMessage, true);
  const auto command = commandOf(*message);
  guard(failureTag(tab, command), [&] {
    if (isInFamily(command)) message->reader().readByte();
    if (message->command == -28) log(text("[NET -28 BEGIN] TAB=", tab + 1, " SUB=", secondByte(command)));
    if (const auto handler = Incoming::find(command)) handler(*message);
  });
  awaited::onMessage(command);
  GameCanvas::isHandlingServerMessage = before;
}

void Controller::onConnectOK() { Service::Get(tab)->forgetLastMove(); }

void Controller::onConnectionFail() {
  // At a login form, keep an open notice, because it probably tells why there is no connection.
  if (failRegistration() || (isAtLoginForm() && !openNoticeText().empty())) return;
  if (!startReconnecting("Kết nối thất bại - TAB ", tab) && ClientManager::isOnScreen())
    GameCanvas::showServerUnreachable();
}

void Controller::onDisconnected() {
  GameScr::reportUnsentLines();
  if (failRegistration()) return;
  if (startReconnecting("Mất kết nối TAB ", tab) || isAtLoginForm()) return;
  const auto reason = openNoticeText();
  if (const auto own = Char::ownChar(); own && !own->name.empty() && !ClientManager::isOnScreen()) {
    const auto news = text("[", tab + 1, "] ", own->name, ": ", mResources::connectionLost);
    // Toasts are only shown in the game. If the shown account is at a login screen, this toast would appear much later.
    ClientManager::runInTab(ClientManager::getShownTab(), [&] {
      if (GameCanvas::getCurrentScreen()->playsInBackground()) InfoMe::showSystemMessage(news);
    });
  }
  GameCanvas::resetToLoginTab();
  GameCanvas::startOKDlg(reason + mResources::connectionLost);
}
