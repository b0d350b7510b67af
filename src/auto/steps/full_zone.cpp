#include "auto/steps/full_zone.h"

#include "auto/Handle.h"
#include "auto/steps/home.h"
#include "base/text.h"
#include "tabs/moments.h"
#include "tabs/tab.h"

namespace {
constexpr int patienceMs = 20000, roundMs = 120000;
// If isWorthWaitingFor() isn't called for this long, the wait starts from the beginning. This time must be longer than
// a change of zone through the zone keeper, which takes up to 20 s.
constexpr int forgottenMs = 60000;

struct State {
  int map = -1, zone = -1;
  std::int64_t since = 0, asked = 0;
};

// Forgets the zone once the character is in it, so that the next wait starts from the beginning.
void noteArrival() {
  auto& s = tab<State>();
  if (s.zone < 0 || !Place{s.map, s.zone}.isHere()) return;
  s = {};
  Handle::ShowWaitReason("");
}
const At arrival(Moment::TabTick, "full zones", noteArrival);
}  // namespace

bool isWorthWaitingFor(int map, int zone) {
  auto& s = tab<State>();
  const auto now = steadyMs();
  if (s.map != map || s.zone != zone || now > s.asked + forgottenMs) s = {map, zone, now};
  s.asked = now;
  Handle::ShowWaitReason(zone < 0 ? "chờ khu trống" : text("chờ vào khu ", zone));
  return (now - s.since) % roundMs < patienceMs;
}
