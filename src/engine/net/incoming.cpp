/*
 * Keeps one table from commands to functions, which Incoming objects fill and find() searches.
 */
#include "net/incoming.h"

#include <cstdio>
#include <cstdlib>
#include <unordered_map>

namespace {
auto& table() {
  // Created on first use, so global Incoming objects can add rows whatever their order of
  // construction.
  static std::unordered_map<Cmd, Incoming::Handler> all;
  return all;
}
}  // namespace

Incoming::Incoming(std::initializer_list<Row> rows) {
  for (auto& row : rows) {
    if (table().emplace(row.command, row.run).second) continue;
    std::fprintf(stderr, "command %d has two handlers\n", int(row.command));
    std::abort();
  }
}

Incoming::Handler Incoming::find(Cmd command) {
  const auto row = table().find(command);
  return row == table().end() ? nullptr : row->second;
}
