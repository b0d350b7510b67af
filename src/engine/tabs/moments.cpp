/*
 * Keeps one list of steps for the whole program, which At fills and runEvent() searches for the
 * given event.
 */
#include "tabs/moments.h"

#include <algorithm>
#include <random>
#include <vector>

#include "base/guard.h"

namespace {
struct Step {
  Moment moment;
  std::string_view tag;
  void (*run)();
};
auto& steps() {
  // Created on first use, because an At in another file may be constructed before the variables of
  // this one.
  static std::vector<Step> all;
  return all;
}
}  // namespace

At::At(Moment moment, const char* tag, void (*step)()) { steps().push_back({moment, tag, step}); }

void runEvent(Moment moment) {
  for (auto& s : steps())
    if (s.moment == moment) guard(s.tag, s.run);
}

void shuffleSteps(unsigned seed) { std::ranges::shuffle(steps(), std::mt19937(seed)); }
