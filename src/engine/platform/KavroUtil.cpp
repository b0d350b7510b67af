/*
 * Formats numbers and durations for display, and reads byte arrays that carry their length in
 * front.
 */
#include "platform/KavroUtil.h"

#include <algorithm>

#include "base/text.h"

namespace {
constexpr int mostMissing = 65535;  // if more bytes than this are missing, the length is wrong
}  // namespace

namespace KavroUtil {

std::string formatThousands(std::int64_t n) { return n < -999 ? "" : groupDigits(n); }

std::string groupDigits(std::int64_t n) { return groupDigits(std::string_view(text(n))); }

std::string groupDigits(std::string_view s) {
  if (s.starts_with('-')) return "-" + groupDigits(s.substr(1));
  std::string out;
  for (std::size_t i = 0; i < s.size(); i++) {
    // Puts a dot where a multiple of three digits is left: "1005" gets it at i = 1, with 3 digits
    // to go.
    if (i > 0 && (s.size() - i) % 3 == 0) out += '.';
    out += s[i];
  }
  return out;
}

std::string powerText(std::int64_t power) {
  auto digits = groupDigits(power);
  std::ranges::replace(digits, '.', ',');
  return digits;
}

std::string twoDigits(std::int64_t n) { return text(n < 10 ? "0" : "", n); }

std::string formatDuration(int t) {
  if (t <= 60) return text("00:", twoDigits(t));
  if (t < 3660) return text(twoDigits(t / 60), ':', twoDigits(t % 60));
  // Hours run on to 24 before days begin at 25 hours: 86400 gives "24h0'", 90000 gives "1d1h".
  if (t < 90000) return text(t / 3600, 'h', t / 60 % 60, '\'');
  return text(t / 86400, 'd', t / 3600 % 24, 'h');
}

Bytes readByteArrayFrom(myReader& r) {
  if (r.available() < 4) return {};
  const int length = r.readInt();
  // Limits what a wrong length can allocate to 65535 bytes more than the message still holds.
  if (length < 0 || length - r.available() > mostMissing) return {};
  Bytes bytes(length);
  r.readInto(bytes);
  return bytes;
}

}  // namespace KavroUtil
