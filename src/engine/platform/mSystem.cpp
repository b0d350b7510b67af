/*
 * Reads the time from the host and the steady clock, and converts times and numbers for display.
 */
#include "platform/mSystem.h"

#include <algorithm>

#include "base/environment.h"
#include "base/text.h"
#include "port/port.h"

namespace mSystem {

std::int64_t currentTimeMillisUtc() { return port::get().host.utcMs(); }
std::int64_t currentTimeMillis() {
  // The distance between the two clocks is measured once, at the first call. Later changes of the
  // computer's time therefore don't affect the result.
  static const std::int64_t start = currentTimeMillisUtc() - steadyMs();
  return start + steadyMs();
}

std::tm toLocalTime(std::int64_t ms) {
  const auto seconds = std::time_t(ms / 1000);
  std::tm local{};
  localtime_r(&seconds, &local);
  return local;
}

std::string formatCompactNumber(std::int64_t n) {
  if (n <= 0) return "0";
  if (n < 100000) return text(n);
  for (auto [unit, letter] : {std::pair{1000000000, 'B'}, {1000000, 'M'}, {1000, 'K'}}) {
    if (n < unit) continue;
    // The first decimal is cut, not rounded, and left out when it is 0: 2345678 gives "2M3" and
    // 1050000 gives "1M".
    const auto tenth = n % unit / (unit / 10);
    return tenth > 0 ? text(n / unit, letter, tenth) : text(n / unit, letter);
  }
  return "";
}

}  // namespace mSystem
