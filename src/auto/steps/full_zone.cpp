#include "auto/steps/full_zone.h"

#include "auto/Handle.h"
#include "base/text.h"
#include "tabs/tab.h"

namespace {
constexpr int patienceMs = 20000, roundMs = 120000;
constexpr int forgottenMs = 60000;  // a try through the zone keeper takes up to 20 s

struct State {
  int map = -1, zone = -1;
  std::int64_t since = 0, asked = 0;
};
}  // namespace

bool isWorthWaitingFor(int map, int zone) {
  auto& s = tab<State>();
  const auto now = steadyMs();
  if (s.map != map || s.zone != zone || now > s.asked + forgottenMs) s = {map, zone, now};
  s.asked = now;
  Handle::NoteWait(zone < 0 ? "chờ khu trống" : text("chờ vào khu ", zone));
  return (now - s.since) % roundMs < patienceMs;
}
