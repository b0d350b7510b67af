#pragma once
// Tables that all accounts on the same server share. Each table is an ordinary variable. When an account becomes the
// current one, the variable gets the table of that account's server. List the variables where they are defined:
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
  static void open();  // call when the current account's server has sent the versions of its data

 private:
  // Swaps the table in use with the one kept for `server`.
  using Exchange = std::function<void(const std::string& server)>;
  template <class T>
  static void keep(T& table) {
    add([&table, kept = std::map<std::string, T>()](auto& server) mutable { std::swap(table, kept[server]); });
  }
  static void add(Exchange exchange);
};
