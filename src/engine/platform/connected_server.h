#pragma once
// The server that the current account has last connected to, or tried to, as "host:port". Cached game data is kept
// separately for each server.
#include <string>

const std::string& connectedServer();
void setConnectedServer(std::string server);
