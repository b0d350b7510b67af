#pragma once
// The list of servers, and what the client tells a server about itself. ui/links.h opens links. Main thread.
#include <cstdint>
#include <string>

#include "base/array.h"

namespace GameMidlet {
constexpr const char* version = "2.5.1";  // sent to the server
inline int provider = 0;
inline std::string agent;

// The servers to choose from. Each server has the same index in all five arrays.
inline Array<std::string> serverNames, serverHosts;
inline Array<int> serverPorts, serverLogins;
inline Array<int> serverLanguages;  // 0 Vietnamese, 1 English

void create();                                          // once, at start
std::string readTextResource(const std::string& name);  // the first line of the file
void loadServerList();
std::string givenServer();  // "HOST:PORT" from the command line, or empty
void loadDefaultServerList();
// text: "name:host:port:login:language,...". If it can't be read, throws and keeps the old list.
void parseServerList(const std::string& text);
int defaultServerIndex();
}  // namespace GameMidlet
