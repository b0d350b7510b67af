/*
 * Holds the server's address in a per-account State, so it changes with the current account.
 */
#include "platform/connected_server.h"

#include "tabs/tab.h"

namespace {
struct State {
  enum { outlivesLogin };
  std::string server;
};
}  // namespace

const std::string& connectedServer() { return tab<State>().server; }
void setConnectedServer(std::string server) { tab<State>().server = std::move(server); }
