// Alerts from the server. Mostly they tell why it refuses something.
#include <utility>

#include "auto/Handle.h"
#include "auto/modes/AutoLatHinh.h"
#include "auto/modes/AutoTimBoss.h"
#include "auto/travel.h"
#include "base/text.h"
#include "login/LoginScr.h"
#include "login/Reconnect.h"
#include "login/SelectCharScr.h"
#include "login/account.h"
#include "login/login_attempt.h"
#include "net/Message.h"
#include "net/Session_ME.h"
#include "net/incoming.h"
#include "platform/utc_now.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"

namespace {
// "You can log in again in N seconds": the server throws the account out or refuses its login.
constexpr std::string_view loginDelayStart = "Bạn chỉ có thể vào lại game sau ", loginDelayEnd = " giây nữa";

int secondsIn(std::string_view alert) {
  const auto rest = alert.substr(loginDelayStart.size());
  const auto seconds = number(trim(rest.substr(0, rest.find(loginDelayEnd))));
  return seconds ? int(*seconds) : 0;
}

// Treats the connection as lost, so that automatic reconnecting begins or goes on. The next try waits for the seconds
// that the alert names.
void reconnectLater(const std::string& alert) {
  logWarning(text("[SERVER CLOSE NOTICE TAB ", ClientManager::getCurrentTab() + 1, "] UTC=", utcNow(),
                  " cooldownSeconds=", secondsIn(alert), " message=", alert));
  Session_ME::GetCurrent()->markConnectionLost();
  Reconnect::current().retryIn(secondsIn(alert));
}

struct State {
  std::string last;
  std::string refusal;  // the last alert that has refused a map or zone during automatic travel
};

// Shows the alert in a box. The next alert replaces it even if the player hasn't read it, so in the game each new
// alert also goes to the chat log.
void show(const std::string& alert) {
  const bool isInGame = ClientManager::currentContext().isLoggedIn;
  if (isInGame && std::exchange(tab<State>().last, alert) != alert)
    for (auto read : InfoMe::listeners) read(alert, false);
  GameCanvas::startOKDlg(alert);
}

void onAlert(Message& m) {
  const auto alert = m.reader().readUTF();
  stopLoginTimeout();
  if (LoginScr::isLoginSent()) Account::onRefused();
  LoginScr::setLoginSent(false);
  if (auto login = LoginScr::getInstance(); login && login->isRegistering) login->registrationFailed();
  SelectCharScr::loadingFailed();
  if (alert.starts_with(loginDelayStart)) reconnectLater(alert);
  Handle::NoteServerText(alert);
  AutoLatHinh::OnRefused(alert);
  const bool isAutoTravelling = Handle::GetCurrentAuto() || AutoTimBoss::IsSearching() || TileMap::isTravelling();
  // On a slow connection two refusals can follow each other. The first one ends the wait, so recognise the second
  // by its text.
  auto& refusal = tab<State>().refusal;
  const bool isRefusal = awaited::isPending(awaited::Place) || alert == refusal;
  if (!isRefusal || !isAutoTravelling) return show(alert);
  refusal = alert;
  InfoMe::showSystemMessage(alert);  // a toast, because automatic travel can be refused many times
}

const Incoming rows({{Cmd::Alert, onAlert}});
}  // namespace
