#pragma once
// The server that is chosen for the current account. Kept when the account returns to the login screen. Each login
// sends ServerLogin, a number from the list of servers. Main thread.
#include <string>

#include "tabs/tab.h"

#define SERVER_ADDRESS(ROW)                                \
  ROW(std::string, getServerHost, setServerHost, host, "") \
  ROW(int, getServerPort, setServerPort, port, 0)          \
  ROW(int, getServerLogin, setServerLogin, login, 0)

namespace ServerAddress {
SERVER_ADDRESS(TAB_DECLARE)
std::string getName();  // "host:port", as in connected_server.h
}  // namespace ServerAddress
