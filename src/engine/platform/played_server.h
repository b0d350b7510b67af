#pragma once
// The server that the running TAB's newest link leads to, "host:port". Game data is kept for each.
#include <string>

const std::string& playedServer();
void setPlayedServer(std::string server);
