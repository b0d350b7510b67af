#pragma once
// The server that the current account has connected to last, as "host:port". Cached game data is kept separately for
// each server.
#include <string>

const std::string& connectedServer();
void setConnectedServer(std::string server);
