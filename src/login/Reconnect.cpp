#include "login/Reconnect.h"

#include <algorithm>

#include "base/guard.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/SelectCharScr.h"
#include "login/account.h"
#include "login/login_attempt.h"
#include "login/start_screen.h"
#include "net/Session_ME.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "world/characters/Char.h"
#include "world/player_name.h"

namespace {
constexpr int limitMs[] = {0, 5000, 20000, 30000, 30000};  // the timeout of each Phase; for Pause, the usual pause

// If the same character is played on two computers, each login throws the other one out. So an account that loses its
// connection within a minute after it has reconnected waits twice as long as before.
constexpr int longestPauseMs = 300000, shortStayMs = 60000;

// A connection that was closed on purpose isn't restored. The next reconnect begins with the shortest pause again.
const At closed(Moment::ConnectionClosed, "reconnect", [] { Reconnect::current() = {}; });

std::string logTag() { return text("[RECONNECT TAB ", ClientManager::getCurrentTab() + 1, "] "); }
}  // namespace

Reconnect& Reconnect::current() { return tab<Reconnect>(); }
Reconnect& Reconnect::of(int tab) { return ClientManager::contextAt(tab)->state<Reconnect>(); }

void Reconnect::stepAll() {
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    ClientManager::runInTab(tab, [] { guard("reconnect", [] { current().step(); }); });
}

void Reconnect::begin() {
  if (isOn()) return;
  const auto own = ClientManager::currentContext().ownChar;
  character_ = own && !own->name.empty() ? own->name : Account::character();
  attempt_ = 0;
  const bool wasShortStay = mSystem::currentTimeMillis() - inGameSince_ < shortStayMs;
  pauseMs_ = wasShortStay ? std::min(2 * pauseMs_, longestPauseMs) : limitMs[Pause];
  enter(Pause);
  GameCanvas::resetToLoginTab();
  log(logTag() + "BEGIN autoPreserved=true");
}

void Reconnect::end() {
  earliestTry_ = 0;
  if (isOn()) Session_ME::GetCurrent()->close();
}

void Reconnect::enter(Phase phase) {
  phase_ = phase;
  deadline_ = mSystem::currentTimeMillis() + (phase == Pause ? pauseMs_ : limitMs[phase]);
  if (phase == Pause) deadline_ = std::max(deadline_, earliestTry_);
}

void Reconnect::restartTimeout() {
  if (phase_ == LoginSent || phase_ == CharacterSent) enter(phase_);
}

bool Reconnect::retryNow() {
  if (!isOn()) return false;
  const auto session = Session_ME::GetCurrent();
  if (!session->isConnecting() && !session->isConnected()) phase_ = Pause, deadline_ = 0;
  return true;
}

void Reconnect::retryIn(int seconds) {
  earliestTry_ = mSystem::currentTimeMillis() + 1000LL * seconds;
  if (isOn()) enter(Pause);
}

int Reconnect::secondsToNextTry() const {
  const auto left = phase_ == Pause ? deadline_ - mSystem::currentTimeMillis() : 0;
  return int(std::max<std::int64_t>(0, left + 999) / 1000);
}

void Reconnect::step() {
  const auto& context = ClientManager::currentContext();
  if (!isOn() || !context.isReady) return;
  if (context.isLoggedIn) return finish();
  // Wait while a login form is open. Otherwise the character list would replace the form, and the rest of the player's
  // password would be typed into the game.
  if (as<LoginScr>(context.currentScreen)) return enter(Pause);

  const bool isLate = mSystem::currentTimeMillis() >= deadline_;
  if (phase_ == Pause) return isLate ? connect() : void();
  if (phase_ == Connecting && Session_ME::GetCurrent()->isKeyReady()) return logIn();
  if (isLate) retry();
}

void Reconnect::connect() {
  attempt_++;
  log(text(logTag(), "CONNECT attempt=", attempt_));
  Session_ME::GetCurrent()->reconnectToLast();
  enter(Connecting);
}

void Reconnect::logIn() {
  if (Account::current().name.empty()) {
    logError(logTag() + "NO_SAVED_ACCOUNT");
    phase_ = None;
    return;
  }
  sendLogin(Account::current());
  enter(LoginSent);
  log(logTag() + "LOGIN_SENT keyReady=true");
}

// If the name of the last character is unknown, chooses the first one in the list.
void Reconnect::choose(const Array<std::string>& characters) {
  if (phase_ != LoginSent) return;
  const auto isWanted = [&](auto& name) { return character_.empty() || isSameName(name, character_); };
  const auto slot = std::ranges::find_if(characters, isWanted);
  if (slot == characters.end() || slot->empty()) {  // not found: leave the choice to the player
    phase_ = None;
    return;
  }
  Service::GetCurrent()->selectCharacter(*slot);
  GameCanvas::setLoading(true);  // makes the character list ignore keys that were meant for the game
  enter(CharacterSent);
  log(text(logTag(), "CHARACTER_SENT name=", *slot));
}

void Reconnect::retry() {
  logWarning(text(logTag(), "RETRY phase=", int(phase_)));
  Session_ME::GetCurrent()->dropConnection();
  SelectCharScr::loadingFailed();
  runEvent(Moment::ConnectionEnded);
  enter(Pause);
}

void Reconnect::finish() {
  phase_ = None;
  inGameSince_ = mSystem::currentTimeMillis();
  runEvent(Moment::Reconnected);
  log(logTag() + "RESUMED");
}
