/*
 * Decides from a steady clock and a count of attempts whether a repeated action may go ahead.
 */
#include "requests/RetryLimit.h"

#include <algorithm>
#include <utility>

#include "base/environment.h"

RetryLimit::Next RetryLimit::next(int pauseMs, std::int64_t progress) {
  // The first pauses last pauseMs, the later ones 2, 3, ... and at most 10 times as long.
  constexpr int shortPauses = 3, maxFactor = 10;
  const auto now = steadyMs();
  if (std::exchange(progress_, progress) != progress) {
    count_ = 0;
    // New progress can shorten the wait, never lengthen it.
    nextAt_ = std::min(nextAt_, now + pauseMs);
  }
  if (now < nextAt_) return Wait;
  if (count_ == maxAttempts_) return rest(), GiveUp;
  // Attempts 1 to 4 are followed by one pauseMs, the fifth by two, the thirteenth and later by
  // ten.
  nextAt_ = now + std::int64_t{pauseMs} * std::clamp(++count_ - shortPauses, 1, maxFactor);
  return Ask;
}

std::int64_t RetryLimit::msLeft() const { return std::max<std::int64_t>(0, nextAt_ - steadyMs()); }

void RetryLimit::rest() {
  count_ = 0;
  constexpr int restMs = 600000;
  nextAt_ = steadyMs() + restMs;
}
