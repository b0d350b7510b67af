#include "tabs/moments.h"

#include <utility>
#include <vector>

#include "base/guard.h"
#include "base/random.h"

namespace {
struct Step {
  Moment moment;
  std::string_view tag;
  void (*run)();
};
auto& steps() {
  static std::vector<Step> all;
  return all;
}
}  // namespace

At::At(Moment moment, const char* tag, void (*step)()) { steps().push_back({moment, tag, step}); }

void runEvent(Moment moment) {
  for (auto& s : steps())
    if (s.moment == moment) guard(s.tag, s.run);
}

void shuffleSteps() {
  for (auto& s : steps()) std::swap(s, steps()[std::size_t(randomInt(0, int(steps().size())))]);
}
