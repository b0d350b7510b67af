/*
 * Maps action ids to functions: each Actions object adds its rows, and the game screen looks up
 * the chosen id, ignoring one that nobody has.
 */
#include "game/panel/actions.h"

#include <cstdio>
#include <cstdlib>
#include <unordered_map>

#include "game/screen/GameScr.h"

namespace {
// Built on first use, so static Actions objects can register in any order.
auto& table() {
  static std::unordered_map<int, Actions::Run> all;
  return all;
}
}  // namespace

Actions::Actions(std::initializer_list<Row> rows) {
  for (auto& row : rows) {
    if (table().emplace(row.id, row.run).second) continue;
    std::fprintf(stderr, "action %d is listed twice\n", row.id);
    std::abort();
  }
}

Actions::Run Actions::find(int id) {
  auto it = table().find(id);
  return it == table().end() ? nullptr : it->second;
}

void GameScr::actionPerform(int action, const Value& param) {
  if (auto run = Actions::find(action)) run(param);
}
