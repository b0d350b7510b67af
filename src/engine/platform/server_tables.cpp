/*
 * Exchanges the contents of the registered variables when the current account's server changes.
 * ServerTables objects register them, and open() admits a server to the exchange.
 */
#include "platform/server_tables.h"

#include <set>
#include <vector>

#include "platform/connected_server.h"
#include "tabs/current_tab_hook.h"

namespace {
std::set<std::string> opened;
std::string owner;  // the server whose tables are in use

auto& tables() {
  // Created at first use, because ServerTables objects in other files may register before this
  // file's globals exist.
  static std::vector<std::function<void(const std::string&)>> all;
  return all;
}

void followTab() {
  const auto& wanted = connectedServer();
  if (wanted == owner || !opened.contains(wanted)) return;
  // The first call puts the old server's table away, and the second fetches the new one. The order
  // matters, as the variable must hold the right table at each swap.
  for (auto& exchange : tables()) exchange(owner), exchange(wanted);
  owner = wanted;
}
}  // namespace

void ServerTables::add(Exchange exchange) { tables().push_back(std::move(exchange)); }

void ServerTables::open() {
  if (opened.empty()) owner = connectedServer();
  opened.insert(connectedServer());
  if (opened.size() > 1) onCurrentTabChanged = followTab;
  followTab();
}
