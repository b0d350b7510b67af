#pragma once
// What concerns the application as a whole: the list of servers, quitting, links.
#include <cstdint>
#include <string>

#include "base/array.h"

namespace GameMidlet {
constexpr const char* version = "2.5.1";  // of the client, for the server
inline int provider = 0;
inline std::string agent;

// The servers to choose from, one element each in all five, replaced together.
inline Array<std::string> serverNames, serverHosts;
inline Array<int> serverPorts, serverLogins;
inline Array<int> serverLanguages;  // 0 Vietnamese, 1 English

void create();                                          // once, at start
std::string readTextResource(const std::string& name);  // its first line
void loadServerList();
std::string givenServer();  // "HOST:PORT" on the command line
void loadDefaultServerList();
void parseServerList(
    const std::string& text);  // "name:host:port:login:language,..."; throws and changes nothing if bad
int defaultServerIndex();

bool platformRequest(const std::string& url);  // http and https only; false when it was not opened
void openLink(const std::string& link);        // shows the address where no page can be opened
void showSmsInstruction(std::string text, std::string number);
}  // namespace GameMidlet
