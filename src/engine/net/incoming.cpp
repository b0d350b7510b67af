#include "net/incoming.h"

#include <array>
#include <cstdint>
#include <cstdio>
#include <cstdlib>

namespace {
auto& table() {
  static std::array<std::array<Incoming::Handler, 256>, 5> all{};
  return all;
}
}  // namespace

Incoming::Incoming(Family family, std::initializer_list<Row> rows) {
  for (auto& row : rows) {
    auto& handler = table()[std::size_t(family)][std::uint8_t(row.id)];
    if (handler) {
      std::fprintf(stderr, "command %d of family %d has two handlers\n", row.id, int(family));
      std::abort();
    }
    handler = row.run;
  }
}

Incoming::Handler Incoming::find(Family family, int id) { return table()[std::size_t(family)][std::uint8_t(id)]; }
