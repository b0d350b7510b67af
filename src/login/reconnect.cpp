// The automatic reconnect: pause, connect, login, character choice, each with a limit, until the TAB is in the game.
#include <algorithm>

#include "app/ClientSettings.h"
#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "app/character_settings.h"
#include "auto/PlayerAsked.h"
#include "auto/own_accounts.h"
#include "base/text.h"
#include "game/screen/GameScr.h"
#include "login/CreateCharScr.h"
#include "login/LoginScr.h"
#include "login/SelectCharScr.h"
#include "login/SelectServerScr.h"
#include "login/login_wait.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"
#include "tabs/moments.h"
#include "tabs/tab.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/player_name.h"

namespace {
enum Phase { None, Pause, Connecting, LoginSent, CharacterSent };
constexpr int limitMs[] = {0, 5000, 20000, 30000, 30000};
constexpr auto keepAuto = "preserveAutoDisconnect";  // the return to the start screen leaves the auto-play alone

// Who is thrown out again within this time after a return stays away twice as long.
struct Pauses {
  int stayMs, firstMs, longestMs;
};
constexpr Pauses cutOff{60000, limitMs[Pause], 300000};
constexpr Pauses toldWhy{600000, 60000, 1800000};
// Somebody plays the character at another computer: each return takes it away from him.
constexpr Pauses playedElsewhere{3600000, 600000, 3600000};
// What a server has said no longer ago is why it ends the link, if it has said no more: a hunter hears much all night.
constexpr int hangUpMs = 3000, mostBytesMore = 200;
constexpr int formMs = 300000;

struct Away {
  enum { outlivesLogin };
  std::int64_t until = 0;
  std::int64_t backSince = -playedElsewhere.stayMs;
  int pauseMs = 0;
  std::int64_t formUntil = 0;
  bool isSentAway = false;  // the server doesn't let it in yet
  std::string reason, lastWords;
  std::int64_t lastWordsAt = -hangUpMs, heardThen = 0;  // bytes
};

void rest(int ms) {
  auto& away = tab<Away>();
  away.pauseMs = ms;
  away.until = std::max(away.until, mSystem::currentTimeMillis() + away.pauseMs);
}

// Each server has its own words for "somebody has just logged in with this account".
bool saysPlayedElsewhere(const std::string& reason) {
  const auto words = withoutMarks(toLower(reason));
  const auto says = [&](std::string_view part) { return words.find(part) != std::string::npos; };
  return says("dang nhap") && (says("noi khac") || says("may khac") || says("thiet bi khac") || says("nguoi khac") ||
                               says("nguoi choi khac") || says("co nguoi"));
}

void chooseRest() {
  auto& away = tab<Away>();
  const auto now = mSystem::currentTimeMillis();
  const auto heardSince = Session_ME::GetCurrent()->getReceivedBytes() - away.heardThen;
  away.reason = now - away.lastWordsAt < hangUpMs && heardSince < mostBytesMore ? away.lastWords : "";
  const auto& pauses = away.reason.empty() ? cutOff : saysPlayedElsewhere(away.reason) ? playedElsewhere : toldWhy;
  const bool wasShort = now - away.backSince < pauses.stayMs;
  rest(wasShort ? std::clamp(2 * away.pauseMs, pauses.firstMs, pauses.longestMs) : pauses.firstMs);
}

// Another password, a locked account: who goes on asking is locked out for longer.
void restAfterRefusal() {
  auto& away = tab<Away>();
  away.isSentAway = true;
  rest(std::min(2 * std::max(away.pauseMs, cutOff.firstMs), cutOff.longestMs));
}

// Two TABs with one character would throw each other out for ever, and with one account, too, where the server lets
// only one of its characters play. Says who it is that plays in another one.
std::string findInOtherTab(const std::string& character) {
  const auto account = SelectServerScr::getAccount(), server = ServerAddress::getName();
  const bool isOneAtATime = saysPlayedElsewhere(tab<Away>().reason);
  for (int tab = 0; tab < ClientManager::tabCount; tab++) {
    if (tab == ClientManager::getCurrentTab() || !ClientManager::contextAt(tab)->isLoggedIn) continue;
    bool isSameAccount = false;
    ClientManager::runInTab(
        tab, [&] { isSameAccount = SelectServerScr::getAccount() == account && ServerAddress::getName() == server; });
    if (hasCharacter(tab, character)) return text(character, " đang chơi ở [", tab + 1, "]");
    if (isOneAtATime && isSameAccount) return text("Tài khoản ", account, " đang chơi ở [", tab + 1, "]");
  }
  return "";
}

// The one that was played is gone, and the player has begun another.
bool isMakingCharacter() {
  const auto screen = as<CreateCharScr>(GameCanvas::getCurrentScreen());
  return screen && !screen->nameField->text.empty() && ClientManager::isOnScreen() && IsPlayerThere();
}

// Also a click that was meant for the game just lost opens a form: when nobody has touched it for a while the character
// comes back. Not sooner than somebody with his password: he would type it into the game, and say it to all around.
bool isAtForm() {
  auto& until = tab<Away>().formUntil;
  if (!isChangingAccount()) until = 0;
  else if (ClientManager::isOnScreen()) until = GameCanvas::lastInputMs + formMs;
  return mSystem::currentTimeMillis() < until;
}

const At back{Moment::BackInGame, "length of stay", [] {
                auto& away = tab<Away>();
                away.backSince = mSystem::currentTimeMillis();
                away.isSentAway = false;
              }};
}  // namespace

bool comesBackIn(int seconds) {
  const auto session = Session_ME::GetCurrent();
  const bool wasPlaying = ClientManager::currentContext().isLoggedIn || session->isAutoReconnect();
  if (!wasPlaying || !ClientSettings::getPreferences().autoReconnect) return false;
  auto& away = tab<Away>();
  away.until = mSystem::currentTimeMillis() + std::int64_t{seconds} * 1000;
  away.isSentAway = seconds > 0;
  session->endSilentLink();
  return true;
}
void noteLastWords(const std::string& alert) {
  auto& away = tab<Away>();
  away.lastWords = alert;
  away.lastWordsAt = mSystem::currentTimeMillis();
  away.heardThen = Session_ME::GetCurrent()->getReceivedBytes();
}
void endReconnect() {
  if (const auto session = Session_ME::GetCurrent(); session->isAutoReconnect()) session->close();
  tab<Away>() = {};  // another account hasn't been sent away
}
int secondsAway() {
  return int(std::max<std::int64_t>(0, tab<Away>().until - mSystem::currentTimeMillis() + 999) / 1000);
}
std::string whyAway() {
  constexpr int longest = 60;  // of a line on the start screen
  const auto& away = tab<Away>();
  if (secondsAway() == 0) return mResources::reconnecting;
  return away.isSentAway                 ? mResources::serverPause
         : !away.reason.empty()          ? sub(away.reason, 0, longest)
         : away.pauseMs > limitMs[Pause] ? mResources::longerPause
                                         : mResources::reconnecting;
}

void Session_ME::keepAutoForReturn() {
  runSteps(Moment::LinkEnded);
  getContext()->setValue(keepAuto, true);
}

void Session_ME::enter(int phase) {
  phase_ = phase;
  phaseDeadline_ = mSystem::currentTimeMillis() + limitMs[phase];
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
  chooseRest();
  enter(Pause);
  GameCanvas::scheduleResetCurrentTab();
  log(text("[RECONNECT TAB ", tab_ + 1, "] BEGIN autoPreserved=true"));
}

bool Session_ME::comeBackNow() {
  if (!autoReconnect_ || phase_ == None) return false;
  const bool isRefused = phase_ == LoginSent && !LoginScr::isLoginSent() && !charListArrived_;
  if (isRefused || (!isConnecting() && !isConnected())) phase_ = Pause;  // there is no answer to wait for
  if (phase_ == Pause) phaseDeadline_ = tab<Away>().until = mSystem::currentTimeMillis();
  return true;
}

void Session_ME::setAutoReconnect(bool on) {
  const bool wasRunning = phase_ != None;
  autoReconnect_ = on;
  if (on) return;
  phase_ = None;
  getContext()->removeValue(keepAuto);
  if (!wasRunning || !as<GameScr::Screen>(getContext()->currentScreen)) return;
  runSteps(Moment::BackInGame);
  log(text("[RECONNECT TAB ", tab_ + 1, "] RESUMED"));
}

void Session_ME::reconnectStep() {
  if (!autoReconnect_ || phase_ == None || !getContext()->isReady) return;
  if (getContext()->isLoggedIn || (phase_ == LoginSent && isMakingCharacter())) return setAutoReconnect(false);
  if (isAtForm()) {
    if (phase_ == Pause) return;
    LoginScr::setLoginSent(false);
    dropConnection();
    return enter(Pause);
  }

  const bool isLate = mSystem::currentTimeMillis() >= phaseDeadline_;
  if (phase_ == Pause) {
    if (!isLate || secondsAway() > 0) return;
    const auto other = findInOtherTab(charName_);
    if (other.empty()) return connectAgain();
    setAutoReconnect(false);
    return GameCanvas::startOKDlg(other + ", nên không tự vào lại ở đây.");
  }
  if (phase_ == Connecting && isKeyReady()) return logInAgain();
  if (phase_ == LoginSent && charListArrived_ && chooseCharacterAgain()) return;
  if (!isLate) return;
  logWarning(text("[RECONNECT TAB ", tab_ + 1, "] RETRY phase=", phase_));
  if (phase_ == LoginSent && !LoginScr::isLoginSent() && !charListArrived_) restAfterRefusal();
  dropConnection();
  SelectCharScr::loadingFailed();
  if (const auto screen = as<SelectCharScr>(getContext()->currentScreen)) screen->names = {};  // they come anew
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
  LoginScr::setLoginSent(true);
  sendLogin(account, SelectServerScr::getPassword());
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
  useSettingsOf(*slot);
  Service::Get(tab_)->selectCharacter(*slot);
  GameCanvas::setLoading(true);  // nobody has called for the list: no key is meant for it
  enter(CharacterSent);
  log(text("[RECONNECT TAB ", tab_ + 1, "] CHARACTER_SENT name=", *slot));
  return true;
}
