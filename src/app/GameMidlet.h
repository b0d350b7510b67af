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
void loadDefaultServerList();
void parseServerList(
    const std::string& text);  // "name:host:port:login:language,..."; throws and changes nothing if bad
int defaultServerIndex();

void exitGame();
void closeDialogAndExit();
bool platformRequest(const std::string& url);  // http and https only; false when it was not opened
void downloadGame(const std::string& link);    // opens it, then leaves the game when that went well
void showSmsInstruction(std::string text, std::string number);
}  // namespace GameMidlet
