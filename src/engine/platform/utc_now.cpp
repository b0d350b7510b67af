/*
 * Builds the time in two steps, because strftime() knows no milliseconds: the date down to the
 * second, then three digits for the milliseconds and four fixed zeros.
 */
#include "platform/utc_now.h"

#include <cstdio>
#include <ctime>

#include "platform/mSystem.h"

std::string utcNow() {
  const auto ms = mSystem::currentTimeMillisUtc();
  const auto seconds = std::time_t(ms / 1000);
  std::tm utc{};
  gmtime_r(&seconds, &utc);
  char date[32], all[48];
  std::strftime(date, sizeof date, "%Y-%m-%dT%H:%M:%S", &utc);
  std::snprintf(all, sizeof all, "%s.%03d0000Z", date, int(ms % 1000));
  return all;
}
