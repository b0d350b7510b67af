#include "base/routine.h"

#include "base/guard.h"

void Routines::step() {
  const int generation = generation_;
  auto running = std::exchange(list_, {});
  for (auto& r : running) {
    const bool went = guard("routine", [&] { r.step(); });
    if (generation_ != generation) return;
    if (went && !r.done()) list_.push_back(std::move(r));
  }
}
