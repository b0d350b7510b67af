/*
 * Advances each routine of the list by one tick.
 */
#include "base/routine.h"

#include "base/guard.h"

void Routines::step() {
  const int generation = generation_;
  // Routines started during this tick land in the emptied list and first run at the next one.
  auto running = std::exchange(list_, {});
  for (auto& r : running) {
    const bool hasSucceeded = guard("routine", [&] { r.step(); });
    // After a clear(), the remaining routines are destroyed together with `running`.
    if (generation_ != generation) return;
    if (hasSucceeded && !r.done()) list_.push_back(std::move(r));
  }
}
