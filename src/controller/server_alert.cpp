// What the server has to say to the player, mostly why it refuses something.
#include <algorithm>
#include <utility>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "auto/Auto.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "auto/modes/AutoLatHinh.h"
#include "auto/modes/AutoTimBoss.h"
#include "base/environment.h"
#include "base/text.h"
#include "controller/map_template.h"
#include "game/workshop/order.h"
#include "login/LoginScr.h"
#include "login/SelectCharScr.h"
#include "login/SelectServerScr.h"
#include "login/login_wait.h"
#include "map/travel.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "platform/utc_now.h"
#include "requests/slot_moves.h"
#include "tabs/tab.h"
#include "ui/InfoMe.h"

namespace {
// "You can come back in N seconds": the account has to stay away.
constexpr std::string_view sentAway = "Bạn chỉ có thể vào lại game sau ", secondsLater = " giây nữa";

int secondsIn(std::string_view alert) {
  const auto rest = alert.substr(sentAway.size());
  const auto seconds = number(trim(rest.substr(0, rest.find(secondsLater))));
  return seconds ? int(*seconds) : 0;
}

// False: it comes back by itself, as soon as it may.
bool leaveForGood(const std::string& alert) {
  const int seconds = secondsIn(alert);
  logWarning(text("[SERVER CLOSE NOTICE TAB ", ClientManager::getCurrentTab() + 1, "] UTC=", utcNow(),
                  " cooldownSeconds=", seconds, " message=", alert));
  if (comesBackIn(seconds)) return false;
  Session_ME::GetCurrent()->close();
  const auto screen = GameCanvas::getCurrentScreen();
  if (!as<SelectServerScr>(screen) && !as<LoginScr>(screen)) GameCanvas::resetToLoginTab();
  return true;
}

// All that some servers say when a door or a zone stays closed.
bool keepsOut(std::string_view alert) {
  constexpr std::string_view refusals[] = {"Bạn chưa thể đi đến khu vực này.", "Cửa này vẫn chưa được mở.",
                                           "Cửa này chỉ chứa được tối đa 2 người.", "Số nhóm của khu vực này",
                                           "Khu vực này đã đầy."};
  return std::ranges::any_of(refusals, [&](auto refusal) { return alert.starts_with(refusal); });
}

struct State {
  std::string last;
};

// The next one takes its place in the box, read or not: the chat log of the game keeps both.
void show(const std::string& alert) {
  const bool isInGame = ClientManager::currentContext().isLoggedIn;
  if (isInGame && std::exchange(tab<State>().last, alert) != alert)
    for (auto read : InfoMe::readers) read(alert, false);
  noteLastWords(alert);
  GameCanvas::startOKDlg(alert);
}

void onAlert(Message& m) {
  const auto alert = m.reader().readUTF();
  endLoginWait();
  LoginScr::setLoginSent(false);
  if (auto login = LoginScr::getInstance(); login && login->isRegistering) {
    login->registrationFailed();
    SelectServerScr::forgetRegistration();
  }
  SelectCharScr::loadingFailed();
  GameScr::forgetOrder();
  GameCanvas::endWait();
  slot_moves::refused();
  if (alert.starts_with(sentAway) && !leaveForGood(alert)) return;
  Handle::Hear(alert);
  AutoLatHinh::OnRefused(alert);
  const bool isKeptOut = keepsOut(alert);
  if (isKeptOut) stayOnMap();
  const bool findsItsWay = Handle::GetRunning<Auto>() || AutoTimBoss::IsSearching() || TileMap::isTravelling();
  if (!isKeptOut || !findsItsWay) return show(alert);
  ClientAutoFlow::OnZoneRefused(0);  // it will hear this often
  InfoMe::showSystemMessage(alert);
}

const Incoming rows(Family::Main, {{-26, onAlert}});
}  // namespace
