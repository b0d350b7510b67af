/*
 * Collects the rows that Veto objects register and refuses an act as soon as one matching row's
 * condition holds.
 */
#include "world/vetoes.h"

#include <algorithm>
#include <vector>

namespace {
struct Row {
  Act act;
  bool (*isForbidden)();
};
// A static inside a function is ready even for Veto objects constructed before this file's
// globals.
auto& rows() {
  static std::vector<Row> all;
  return all;
}
}  // namespace

Veto::Veto(Act act, bool (*isForbidden)()) { rows().push_back({act, isForbidden}); }

bool isForbidden(Act act) {
  return std::ranges::any_of(rows(), [act](auto& row) { return row.act == act && row.isForbidden(); });
}
