/*
 * Sends the login of an account and watches over the time until the server replies. Each account
 * has one State with a single deadline, which every new step overwrites, and one routine that
 * polls it. Stopping just sets the deadline to 0, and the routine then ends by itself. Failing and
 * cancelling both end in cancelLogin(), except while Reconnect is on.
 */
#include "login/login_attempt.h"

#include "base/random.h"
#include "base/text.h"
#include "login/GameMidlet.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/RegisterScr.h"
#include "login/account.h"
#include "login/start_screen.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/RMS.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"

namespace {
struct State {
  std::int64_t deadline = 0;  // 0: not waiting
  bool isWatching = false;    // watch() runs
  bool hasSentLogin = false;  // a login was sent since the last dropPendingLogin()
};

// A random code for each account. It is created once and sent with every login.
std::string deviceCode() {
  // The saved code wins, so the server sees the same one at each login. It is kept as text, which
  // preserves leading zeros.
  if (const auto known = RMS::loadString("random")) return *known;
  constexpr int digits = 12;
  std::string code;
  for (int i = 0; i < digits; i++) code += char('0' + randomInt(0, 9));
  RMS::saveString("random", code);
  return code;
}

// Reads the deadline anew every 10 frames, so a step can move it without starting another routine.
// If the timeout is stopped and started again between two checks, this routine simply goes on with
// the new deadline.
Routine watch() {
  auto& wait = tab<State>();
  while (wait.deadline > steadyMs()) co_await frames(10);
  // Cleared before either exit, otherwise startLoginTimeout() would never start a routine again.
  wait.isWatching = false;
  if (wait.deadline == 0) co_return;
  wait.deadline = 0;
  if (GameCanvas::isWaiting()) failLogin(mResources::serverBusy);
}
}  // namespace

void sendClientDetails() {
  Service::GetCurrent()->introduce({.zoom = mGraphics::zoomLevel,
                                    .isGprs = GameCanvas::isGprs,
                                    .width = GameCanvas::width,
                                    .height = GameCanvas::height,
                                    .language = mResources::getLanguage(),
                                    .provider = GameMidlet::provider,
                                    .agent = GameMidlet::agent});
}

// Reconnect has to end first: while it is on, failLogin() shows no notice, and the player would
// wait without an answer.
void startConnecting() {
  Reconnect::current().end();
  GameCanvas::connect();
  GameCanvas::startCancelDlg(mResources::pleaseWait, cancelLogin);
}

void sendLogin(const Account& account) {
  sendClientDetails();
  RegisterScr::setIsPersonalInfoRequired(false);  // the server asks for it again after each login
  Service::GetCurrent()->login(account.name, account.password, GameMidlet::version, deviceCode(),
                               ServerAddress::getServerLogin());
  LoginScr::setLoginSent(true);
  // cancelLogin() doesn't clear this flag, so a form opened after a cancelled login still drops
  // the connection once.
  tab<State>().hasSentLogin = true;
  startLoginTimeout(replyTimeoutMs);
}

// While the account is logged in, the first test returns before the exchange, so the flag stays
// set for a form that opens after the game.
void dropPendingLogin() {
  if (ClientManager::currentContext().isLoggedIn || !std::exchange(tab<State>().hasSentLogin, false)) return;
  stopLoginTimeout();
  Session_ME::GetCurrent()->dropConnection();
}

// Replaces the deadline and doesn't add to it. Packages requested at 5000 ms move it to 125000; if
// the characters are requested at 40000, it comes forward to 70000.
void startLoginTimeout(int withinMs) {
  auto& wait = tab<State>();
  wait.deadline = steadyMs() + withinMs;
  if (std::exchange(wait.isWatching, true)) return;
  start(watch());
}

// A deadline of 0 stays 0, so a late request to wait can't revive the timeout of a cancelled
// login.
void restartLoginTimeout() {
  if (auto& wait = tab<State>(); wait.deadline > 0) wait.deadline = steadyMs() + replyTimeoutMs;
  Reconnect::current().restartTimeout();
}

void stopLoginTimeout() { tab<State>().deadline = 0; }

void cancelLogin() {
  stopLoginTimeout();
  LoginScr::setLoginSent(false);
  Session_ME::GetCurrent()->close();
}

void failLogin(const std::string& reason) {
  stopLoginTimeout();
  if (Reconnect::current().isOn()) return;  // Reconnect has its own timeouts and tries again
  logError(text("[LOGIN TAB ", ClientManager::getCurrentTab() + 1, "] ", reason));
  cancelLogin();
  GameCanvas::startOKDlg(reason);
}
