#pragma once
// Tables of game data that all TABs on one server share, a set for each server. All code finds those of the running
// TAB's server in the usual places, whichever server the other TABs play on. Who keeps such tables names them in a row:
//   const ServerTables shared{classes, levelExp};
// Main thread.
#include <functional>
#include <map>
#include <string>
#include <utility>

class ServerTables {
 public:
  template <class... T>
  explicit ServerTables(T&... tables) {
    (keep(tables), ...);
  }
  static void open();  // for the running TAB, whose server has named its versions

 private:
  using Exchange = std::function<void(const std::string& server)>;  // the set in use with the one kept for it
  template <class T>
  static void keep(T& table) {
    add([&table, kept = std::map<std::string, T>()](auto& server) mutable { std::swap(table, kept[server]); });
  }
  static void add(Exchange exchange);
};
