#pragma once
// The real time, and conversions of times, numbers and bytes. Any thread.
#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>

#include "platform/ArrayCast.h"

namespace mSystem {
constexpr int second = 1000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;  // ms

std::int64_t currentTimeMillis();     // never jumps; for everything that waits or moves
std::int64_t currentTimeMillisUtc();  // the computer's time, in ms since 1970 UTC; for dates and the time of day
std::tm toLocalTime(std::int64_t ms);
std::string formatCompactNumber(std::int64_t n);  // 150500 -> "150K5"

using ArrayCast::toBytes;
using ArrayCast::toChars;
using ArrayCast::toSbytes;
}  // namespace mSystem
