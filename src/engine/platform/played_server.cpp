/*
 * Keeps the server's name in the state of the running tab, so both functions work on that tab's
 * own value.
 */
#include "platform/played_server.h"

#include "tabs/tab.h"

namespace {
struct State {
  enum { outlivesLogin };
  std::string server;
};
}  // namespace

const std::string& playedServer() { return tab<State>().server; }
void setPlayedServer(std::string server) { tab<State>().server = std::move(server); }
