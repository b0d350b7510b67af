/*
 * Collects the handlers in a function-local list, built on first use, so rows constructed during
 * static initialisation find it ready.
 */
#include "net/OnLink.h"

#include <utility>
#include <vector>

#include "base/guard.h"

namespace {
auto& rows() {
  static std::vector<std::pair<OnLink::Event, void (*)()>> all;
  return all;
}
}  // namespace

OnLink::OnLink(Event event, void (*run)()) { rows().emplace_back(event, run); }

void OnLink::tell(Event event) {
  for (auto& [wanted, run] : rows())
    if (wanted == event) guard("OnLink", run);
}
