/*
 * Keeps the chosen server of each TAB as an index and turns it into the address for the next
 * connection. use() sets that address and loads the account; choose() closes the old session
 * before it, then saves the index and connects. onNewList() passes the saved index to choose(),
 * unless a reconnect is on.
 */
#include "login/servers.h"

#include <algorithm>

#include "base/text.h"
#include "login/GameMidlet.h"
#include "login/Reconnect.h"
#include "login/account.h"
#include "login/start_screen.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/RMS.h"
#include "platform/mResources.h"
#include "ui/GameCanvas.h"

namespace {
struct State {
  enum { outlivesLogin };
  int chosen = 0;
};

bool isAnybodyPlaying() {
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    if (ClientManager::contextAt(tab)->isLoggedIn) return true;
  return false;
}
}  // namespace

namespace servers {
// The shorter list counts: with 5 names and 4 hosts, only the indices 0 to 3 are valid.
int count() { return std::min(GameMidlet::serverNames.size(), GameMidlet::serverHosts.size()); }
bool isValidIndex(int index) { return index >= 0 && index < count(); }
int chosen() { return tab<State>().chosen; }

int saved() {
  const int saved = RMS::loadInt8("indServer");
  return isValidIndex(saved) ? saved : GameMidlet::defaultServerIndex();
}

void use(int index) {
  // Stored before the check, so chosen() can be an invalid index while the address stays as it
  // was. Callers have to test it with isValidIndex(), as startRegistration() does.
  tab<State>().chosen = index;
  if (!isValidIndex(index)) return;
  ServerAddress::setServerHost(GameMidlet::serverHosts[index]);
  ServerAddress::setServerPort(GameMidlet::serverPorts[index]);
  ServerAddress::setServerLogin(GameMidlet::serverLogins[index]);
  Account::load();
}

void choose(int index) {
  // Returns before the session is closed, so a wrong index doesn't cost a running connection.
  if (!isValidIndex(index))
    return logError(text("[Pelq][SERVER] TAB=", ClientManager::getCurrentTab() + 1, " INDEX INVALID=", index));
  Session_ME::GetCurrent()->close();
  use(index);
  RMS::saveInt8("indServer", index);
  GameCanvas::connect();
}

void onNewList() {
  if (Reconnect::current().isOn()) return;  // choosing a server would end the reconnecting
  // This may be the default index, which saved() doesn't check, hence the test before the
  // languages are read.
  const int index = saved();
  // All accounts share the language. Keep it while one of them plays, because its open panels would still have texts in
  // the old language.
  if (isValidIndex(index) && !isAnybodyPlaying()) mResources::setLanguage(GameMidlet::serverLanguages[index]);
  choose(index);
}
}  // namespace servers
