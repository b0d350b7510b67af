/*
 * Puts the tables of the running TAB's server into their usual places and stores the others by
 * swapping. The hook for TAB changes is set once a second server has been opened.
 */
#include "world/server_tables.h"

#include <set>
#include <vector>

#include "platform/played_server.h"
#include "tabs/working_tab.h"

namespace {
std::set<std::string> opened;
std::string owner;  // the server whose tables are in use

auto& tables() {
  static std::vector<std::function<void(const std::string&)>> all;
  return all;
}

void followTab() {
  const auto& wanted = playedServer();
  if (wanted == owner || !opened.contains(wanted)) return;
  // Two swaps: from server A to B, the first stores A's contents under A, the second fetches B's,
  // which are empty at B's first opening.
  for (auto& exchange : tables()) exchange(owner), exchange(wanted);
  owner = wanted;
}
}  // namespace

void ServerTables::add(Exchange exchange) { tables().push_back(std::move(exchange)); }

void ServerTables::open() {
  if (opened.empty()) owner = playedServer();
  opened.insert(playedServer());
  if (opened.size() > 1) onWorkingTab = followTab;
  followTab();
}
