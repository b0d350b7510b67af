#pragma once
// Formats numbers and durations, and reads byte arrays from messages.
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/myReader.h"

namespace KavroUtil {
std::string formatThousands(std::int64_t n);  // 1005 -> "1.005"; "" below -999
std::string groupDigits(std::int64_t n);
std::string groupDigits(std::string_view text);  // "-4321" -> "-4.321"
std::string powerText(std::int64_t power);       // 98760 -> "98,760"
std::string twoDigits(std::int64_t n);           // 5 -> "05"
std::string formatDuration(int seconds);         // "01:01", "1h1'", "1d1h"

// Reads a 32-bit length and then that many bytes. If up to 65535 are missing, they are 0. If more are missing, or
// the length itself is missing or negative, returns an empty array.
Bytes readByteArrayFrom(myReader& r);
}  // namespace KavroUtil
