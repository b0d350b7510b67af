/*
 * Reads the agent and provider from text resources at start, and turns a server list in text form
 * into five parallel arrays. Each entry is first parsed into one Server, then column() spreads the
 * members over the arrays. The default list is built as text too, so it goes through the same
 * parser and checks.
 */
#include "login/GameMidlet.h"

#include <algorithm>

#include "base/text.h"
#include "login/servers.h"
#include "net/server_address.h"
#include "platform/mFont.h"
#include "port/port.h"
#include "ui/ScaleGUI.h"
#include "ui/mScreen.h"

namespace {
struct Server {
  std::string name, host;
  int port = 0, login = 0, language = 0;
};

// The range is checked before the cast to int, so a port that is too large is rejected and not cut
// down to a valid one.
int numberIn(const std::string& field, int low, int high) {
  auto n = number(trim(field));
  if (!n || *n < low || *n > high) throw std::invalid_argument("bad number in the server list: " + field);
  return int(*n);
}

Server parseServer(const std::string& entry) {
  const auto fields = split(trim(entry), ":");
  if (fields.size() < 5) throw std::invalid_argument("bad entry in the server list: " + entry);
  return {fields[0], fields[1], numberIn(fields[2], 1, 65535), numberIn(fields[3], -128, 127),
          numberIn(fields[4], -128, 127)};
}

template <class T, class F>
Array<T> column(const std::vector<Server>& servers, F field) {
  Array<T> all(int(servers.size()));
  for (int i = 0; i < all.size(); i++) all[i] = servers[std::size_t(i)].*field;
  return all;
}

std::string option(std::string_view name, std::string fallback) {
  const auto& args = port::get().host.args();
  // An option name that is the last argument has no value and is skipped. With two arguments,
  // args[0] is compared once and args[1] returned; with fewer, the loop doesn't run.
  for (auto i = args.size(); i-- > 1;)  // from the end, because the last of several counts
    if (args[i - 1] == name) return args[i];
  return fallback;
}
}  // namespace

namespace GameMidlet {
void create() {
  MotherCanvas::create();
  ServerAddress::setServerPort(14444);
  mFont::loadStyles();
  mScreen::fieldHeight = mFont::style16->getHeight() + 6;
  agent = readTextResource("agent");
  provider = int(number(trim(readTextResource("provider"))).value_or(0));
  log(text("AGENT: ", agent, ", PROVIDER: ", provider));
}

std::string readTextResource(const std::string& name) {
  auto bytes = port::get().store.resource(text("res/", name));
  if (!bytes) return "";
  const std::string all(bytes->begin(), bytes->end());
  // Without a line break, find() gives npos and substr() takes the whole text.
  return trim(all.substr(0, all.find('\n')));
}

void loadServerList() {
  log("Load server list...");
  loadDefaultServerList();
}
std::string givenServer() { return option("--server", ""); }

// The practice server listens on another port if its usual one is in use; --local-port tells which. The saved login
// data doesn't depend on the port.
void loadDefaultServerList() {
  const auto given = givenServer();
  // A given HOST:PORT becomes HOST:HOST:PORT:0:0, with the host as its name. It stands before
  // Local and has language 0, so defaultServerIndex() picks it.
  parseServerList(text(given.empty() ? "" : text(split(given, ":")[0], ":", given, ":0:0,"),
                       "Local:127.0.0.1:", option("--local-port", "14444"), ":0:0"));
}

void parseServerList(const std::string& list) {
  std::vector<Server> servers;
  // The entries are all parsed before the first array is assigned, so a bad one throws while the
  // old list is still whole.
  for (auto& entry : split(trim(list), ",")) servers.push_back(parseServer(entry));
  serverNames = column<std::string>(servers, &Server::name);
  serverHosts = column<std::string>(servers, &Server::host);
  serverPorts = column<int>(servers, &Server::port);
  serverLogins = column<int>(servers, &Server::login);
  serverLanguages = column<int>(servers, &Server::language);
  servers::onNewList();
}

int defaultServerIndex() {
  for (int i = 0; i < serverLanguages.size(); i++)
    if (serverLanguages[i] == 0) return i;
  return 0;
}
}  // namespace GameMidlet
