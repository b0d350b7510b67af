// The automatic reconnect: pause, connect, login, character choice, each with a limit, until the TAB is in the game.
#include <algorithm>

#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/screen/GameScr.h"
#include "login/LoginScr.h"
#include "login/SelectCharScr.h"
#include "login/SelectServerScr.h"
#include "login/login_wait.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "world/Char.h"
#include "world/player_name.h"

namespace {
enum Phase { None, Pause, Connecting, LoginSent, CharacterSent };
constexpr int limitMs[] = {0, 5000, 20000, 30000, 30000};
constexpr auto keepAuto = "preserveAutoDisconnect";  // the return to the start screen leaves the auto-play alone

// Two places with one character would throw each other out for ever: each login doubles the next pause, until the
// character has stayed in the game for a while.
constexpr int longestPauseMs = 300000, stayMs = 60000;
}  // namespace

void endReconnect() {
  if (const auto session = Session_ME::GetCurrent(); session->isAutoReconnect()) session->close();
}

void Session_ME::keepAutoForReturn() {
  runSteps(Moment::LinkEnded);
  getContext()->setValue(keepAuto, true);
}

void Session_ME::enter(int phase) {
  phase_ = phase;
  phaseDeadline_ = mSystem::currentTimeMillis() + (phase == Pause ? pauseMs_ : limitMs[phase]);
}

void Session_ME::awaitLonger() {
  if (phase_ == LoginSent || phase_ == CharacterSent) enter(phase_);
}

void Session_ME::beginAutoReconnect() {
  if (autoReconnect_ && phase_ != None) return;
  keepAutoForReturn();
  const auto own = getContext()->ownChar;
  charName_ = own && !own->name.empty() ? own->name : SelectServerScr::getCharacter();
  attempt_ = 0;
  autoReconnect_ = true;
  if (mSystem::currentTimeMillis() - backSince_ >= stayMs) pauseMs_ = limitMs[Pause];
  enter(Pause);
  GameCanvas::scheduleResetCurrentTab();
  log(text("[RECONNECT TAB ", tab_ + 1, "] BEGIN autoPreserved=true"));
}

bool Session_ME::comeBackNow() {
  if (phase_ == None) return false;
  if (!isConnecting() && !isConnected()) phase_ = Pause, phaseDeadline_ = 0;
  return true;
}

int Session_ME::secondsAway() const {
  const auto left = phase_ == Pause ? phaseDeadline_ - mSystem::currentTimeMillis() : 0;
  return int(std::max<std::int64_t>(0, left + 999) / 1000);
}

void Session_ME::setAutoReconnect(bool on) {
  const bool wasRunning = phase_ != None;
  autoReconnect_ = on;
  if (on) return;
  phase_ = None;
  getContext()->removeValue(keepAuto);
  if (!wasRunning || !as<GameScr::Screen>(getContext()->currentScreen)) return;
  backSince_ = mSystem::currentTimeMillis();
  runSteps(Moment::BackInGame);
  log(text("[RECONNECT TAB ", tab_ + 1, "] RESUMED"));
}

void Session_ME::reconnectStep() {
  if (!autoReconnect_ || phase_ == None || !getContext()->isReady) return;
  if (getContext()->isLoggedIn) return setAutoReconnect(false);
  // Its characters would come in the middle of a password, which then went into the game.
  if (as<LoginScr>(getContext()->currentScreen)) return enter(Pause);

  const bool isLate = mSystem::currentTimeMillis() >= phaseDeadline_;
  if (phase_ == Pause && isLate) return connectAgain();
  if (phase_ == Connecting && isKeyReady()) return logInAgain();
  if (phase_ == LoginSent && charListArrived_ && chooseCharacterAgain()) return;
  if (phase_ == Pause || !isLate) return;
  logWarning(text("[RECONNECT TAB ", tab_ + 1, "] RETRY phase=", phase_));
  dropConnection();
  SelectCharScr::loadingFailed();
  runSteps(Moment::LinkEnded);
  enter(Pause);
}

void Session_ME::connectAgain() {
  dropConnection();
  ServerAddress::setServerLogin(serverLogin_);
  attempt_++;
  charListArrived_ = false;
  log(text("[RECONNECT TAB ", tab_ + 1, "] CONNECT attempt=", attempt_));
  connect(host_, port_);
  enter(Connecting);
}

void Session_ME::logInAgain() {
  const auto account = SelectServerScr::getAccount();
  if (account.empty()) {
    logError(text("[RECONNECT TAB ", tab_ + 1, "] NO_SAVED_ACCOUNT"));
    return setAutoReconnect(false);
  }
  sendLogin(account, SelectServerScr::getPassword());
  pauseMs_ = std::min(2 * pauseMs_, longestPauseMs);
  enter(LoginSent);
  log(text("[RECONNECT TAB ", tab_ + 1, "] LOGIN_SENT keyReady=true"));
}

// The character played before, else the first one. False while the list isn't shown yet, or hasn't that character.
bool Session_ME::chooseCharacterAgain() {
  const auto screen = as<SelectCharScr>(getContext()->currentScreen);
  if (!screen || LoginScr::isLoginSent() || screen->names.empty()) return false;
  const auto slot =
      std::ranges::find_if(screen->names, [&](auto& name) { return charName_.empty() || isSameName(name, charName_); });
  if (slot == screen->names.end() || slot->empty()) return false;
  Service::Get(tab_)->selectCharacter(*slot);
  GameCanvas::setLoading(true);  // nobody has called for the list: no key is meant for it
  enter(CharacterSent);
  log(text("[RECONNECT TAB ", tab_ + 1, "] CHARACTER_SENT name=", *slot));
  return true;
}
