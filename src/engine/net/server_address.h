#pragma once
// The server that is chosen for the current account. Kept when the account returns to the login screen. ServerLogin is
// a number from the list of servers, which each login sends to the server. Main thread.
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
