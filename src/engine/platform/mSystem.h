#pragma once
// The clock behind every deadline, cooldown and throttle of the game, and small conversions. Any thread.
#include <cstdint>
#include <ctime>
#include <string>
#include <string_view>

#include "platform/ArrayCast.h"

namespace mSystem {
constexpr int second = 1000, minute = 60 * second, hour = 60 * minute, day = 24 * hour;  // ms

std::int64_t currentTimeMillis();     // the time of the start and what has passed since: for all waiting and animation
std::int64_t currentTimeMillisUtc();  // since 1970-01-01 UTC, as the computer is set: for dates from the server
std::tm toLocalTime(std::int64_t ms);
std::string formatCompactNumber(std::int64_t n);  // 150500 -> "150K5"

using ArrayCast::toBytes;
using ArrayCast::toChars;
using ArrayCast::toSbytes;
}  // namespace mSystem
