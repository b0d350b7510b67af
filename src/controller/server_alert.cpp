// What the server has to say to the player, mostly why it refuses something.
#include <utility>

#include "app/GameCanvas.h"
#include "auto/Handle.h"
#include "auto/modes/AutoLatHinh.h"
#include "auto/modes/AutoTimBoss.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/SelectCharScr.h"
#include "login/account.h"
#include "login/login_wait.h"
#include "map/travel.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "platform/utc_now.h"
#include "requests/awaited.h"
#include "requests/commands.h"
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

// Its link ends as a lost one does: who is on his way back, or wants to come back by himself, goes on trying.
void leave(const std::string& alert) {
  logWarning(text("[SERVER CLOSE NOTICE TAB ", ClientManager::getCurrentTab() + 1, "] UTC=", utcNow(),
                  " cooldownSeconds=", secondsIn(alert), " message=", alert));
  Session_ME::GetCurrent()->endSilentLink();
  Reconnect::current().comeBackIn(secondsIn(alert));
}

struct State {
  std::string last;
};

// The next one takes its place in the box, read or not: the chat log of the game keeps both.
void show(const std::string& alert) {
  const bool isInGame = ClientManager::currentContext().isLoggedIn;
  if (isInGame && std::exchange(tab<State>().last, alert) != alert)
    for (auto read : InfoMe::readers) read(alert, false);
  GameCanvas::startOKDlg(alert);
}

void onAlert(Message& m) {
  const auto alert = m.reader().readUTF();
  endLoginWait();
  if (LoginScr::isLoginSent()) Account::refused();
  LoginScr::setLoginSent(false);
  if (auto login = LoginScr::getInstance(); login && login->isRegistering) login->registrationFailed();
  SelectCharScr::loadingFailed();
  if (alert.starts_with(sentAway)) leave(alert);
  Handle::Hear(alert);
  AutoLatHinh::OnRefused(alert);
  const bool findsItsWay = Handle::GetCurrentAuto() || AutoTimBoss::IsSearching() || TileMap::isTravelling();
  if (!awaited::is(awaited::Place) || !findsItsWay) return show(alert);
  InfoMe::showSystemMessage(alert);  // a door or a zone stays closed: it will hear this often
}

const Incoming rows({{Cmd::Alert, onAlert}});
}  // namespace
