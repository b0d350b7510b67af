/*
 * Introduces the client, sends the login and makes sure that waiting for an answer has an end. All
 * steps share one deadline per TAB, polled by a single routine; awaitLoginStep() moves it and
 * endLoginWait() sets it to 0. startConnecting() in chosen_server.cpp opens the connection
 * beforehand, and reconnect.cpp uses sendLogin() for its own attempts.
 */
#include "login/login_wait.h"

#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "app/questions.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/RegisterScr.h"
#include "login/SelectServerScr.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "tabs/tab.h"

namespace {
struct State {
  std::int64_t deadline = 0;  // 0: nothing is waited for
  bool isWatched = false;
  bool isAsked = false;  // over the link that stands now, or one before it
};

// A deadline of 0 ends the loop as well as one that has passed; the test after the loop tells them
// apart, so an ended wait causes no notice.
Routine watch() {
  auto& wait = tab<State>();
  while (wait.deadline > steadyMs()) co_await frames(10);
  wait.isWatched = false;
  if (wait.deadline == 0) co_return;
  wait.deadline = 0;
  if (GameCanvas::isWaiting()) failLogin(mResources::serverBusy);
}
}  // namespace

void introduceClient() {
  ClientManager::currentContext().setValue("isGprs", GameCanvas::isGprs);  // as this TAB's server knows it
  Service::GetCurrent()->introduce({.zoom = mGraphics::zoomLevel,
                                    .isGprs = GameCanvas::isGprs,
                                    .width = GameCanvas::width,
                                    .height = GameCanvas::height,
                                    .language = mResources::getLanguage(),
                                    .provider = GameMidlet::provider,
                                    .agent = GameMidlet::agent});
}

void sendLogin(const std::string& account, const std::string& password) {
  introduceClient();
  RegisterScr::setIsPersonalInfoRequired(false);  // the server asks each account anew
  Service::GetCurrent()->login(account, password, GameMidlet::version, SelectServerScr::deviceCode(),
                               ServerAddress::getServerLogin());
  LoginScr::setLoginSent(true);
  // Stays set after cancelLogin(); only leaveLogin() clears it, so the connection is dropped once
  // for each login at most.
  tab<State>().isAsked = true;
  awaitLoginStep(serverAnswerMs);
}

void leaveLogin() {
  if (ClientManager::currentContext().isLoggedIn || !std::exchange(tab<State>().isAsked, false)) return;
  endLoginWait();
  Session_ME::GetCurrent()->dropConnection();
}

void awaitLoginStep(int withinMs) {
  auto& wait = tab<State>();
  wait.deadline = steadyMs() + withinMs;
  // A running routine picks up the new deadline at its next check. A second one would watch the
  // same number.
  if (std::exchange(wait.isWatched, true)) return;
  start(watch());
}

// Only a wait that still runs is prolonged. The session restarts its own limit separately, and
// only in the phases LoginSent and CharacterSent.
void awaitLoginLonger() {
  if (auto& wait = tab<State>(); wait.deadline > 0) wait.deadline = steadyMs() + serverAnswerMs;
  Session_ME::GetCurrent()->awaitLonger();
}

void endLoginWait() { tab<State>().deadline = 0; }

void cancelLogin() {
  endLoginWait();
  LoginScr::setLoginSent(false);
  Session_ME::GetCurrent()->close();
}

void failLogin(const std::string& reason) {
  endLoginWait();
  auto session = Session_ME::GetCurrent();
  // A login sent by logInAgain() runs under two limits of 30000 ms. When this one passes first, it
  // ends silently here, and reconnectStep() drops the connection and returns to the pause.
  if (session->isAutoReconnect()) return;  // has limits of its own, and tries again
  logError(text("[LOGIN TAB ", ClientManager::getCurrentTab() + 1, "] ", reason));
  cancelLogin();
  GameCanvas::startOKDlg(reason);
}
