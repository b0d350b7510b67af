// Which of the servers the running TAB plays on.
#include <algorithm>

#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "app/questions.h"
#include "base/text.h"
#include "login/SelectServerScr.h"
#include "login/login_wait.h"
#include "net/Session_ME.h"
#include "net/server_address.h"
#include "platform/RMS.h"
#include "platform/mResources.h"

namespace {
bool isAnybodyPlaying() {
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    if (ClientManager::contextAt(tab)->isLoggedIn) return true;
  return false;
}
}  // namespace

int SelectServerScr::getServerCount() {
  return std::min(GameMidlet::serverNames.size(), GameMidlet::serverHosts.size());
}
bool SelectServerScr::isServer(int index) { return index >= 0 && index < getServerCount(); }

int SelectServerScr::getSavedServer() {
  const int saved = RMS::loadInt8("indServer");
  return isServer(saved) ? saved : GameMidlet::defaultServerIndex();
}

void SelectServerScr::useServer(int index) {
  setSelectedServer(index);
  if (!isServer(index)) return;
  ServerAddress::setServerHost(GameMidlet::serverHosts[index]);
  ServerAddress::setServerPort(GameMidlet::serverPorts[index]);
  ServerAddress::setServerLogin(GameMidlet::serverLogins[index]);
  loadSavedAccount();
}

void SelectServerScr::selectServer(int index) {
  if (!isServer(index))
    return logError(text("[Pelq][SERVER] TAB=", ClientManager::getCurrentTab() + 1, " INDEX INVALID=", index));
  Session_ME::GetCurrent()->close();
  useServer(index);
  RMS::saveInt8("indServer", index);
  // All accounts share it, and what they have open keeps the words it was opened with.
  if (!isAnybodyPlaying()) mResources::setLanguage(GameMidlet::serverLanguages[index]);
  GameCanvas::connect();
}

// Who is on his way back goes on: he has only looked at the list.
void SelectServerScr::reselectSavedServer() {
  if (!Session_ME::GetCurrent()->isAutoReconnect()) selectServer(getSavedServer());
}

void SelectServerScr::startConnecting() {
  endReconnect();
  GameCanvas::connect();
  GameCanvas::startCancelDlg(mResources::pleaseWait, cancelLogin);
}
