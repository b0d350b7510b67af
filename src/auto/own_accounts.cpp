/*
 * Goes through the tabs in order and returns the first whose character matches by name and server.
 */
#include "auto/own_accounts.h"

#include "platform/connected_server.h"
#include "tabs/ClientManager.h"
#include "world/characters/Char.h"
#include "world/player_name.h"

namespace {
bool hasCharacter(int tab, const std::string& name) {
  const auto own = ClientManager::contextAt(tab)->ownChar;
  if (!own || own->name.empty() || !isSameName(own->name, name)) return false;
  const std::string server = connectedServer();
  bool isThere = false;
  // connectedServer goes by the current tab, so the other tab's server must be read inside
  // runInTab, and our own before it.
  ClientManager::runInTab(tab, [&] { isThere = connectedServer() == server; });
  return isThere;
}
}  // namespace

int tabOf(const std::string& character) {
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    if (hasCharacter(tab, character)) return tab;
  return -1;
}
