/*
 * Reads, cuts and converts UTF-8 texts with the help of utf8proc. Functions that count or map code
 * points share takeCodePoint() as their decoder, so they agree on how many code points a damaged
 * text has. fromCodePoint() is the way back to bytes, and normalized() uses both before it calls
 * the library. trim(), split(), replaceAll() and number() work on bytes instead.
 */
#include "base/text.h"

#include <utf8proc.h>

#include <algorithm>
#include <cstdlib>

namespace {

constexpr char32_t replacement = 0xFFFD;

// Returns the code point at s[i] and moves i behind it.
char32_t takeCodePoint(std::string_view s, std::size_t& i) {
  utf8proc_int32_t c = -1;
  auto left = utf8proc_ssize_t(s.size() - i);
  auto used = utf8proc_iterate(reinterpret_cast<const utf8proc_uint8_t*>(s.data()) + i, left, &c);
  // A damaged byte still moves i by one; otherwise the loops over a text would never end.
  i += used > 0 ? std::size_t(used) : 1;
  return used > 0 ? char32_t(c) : replacement;
}

std::string normalized(std::string_view s, int options) {
  std::string clean;
  // Decoding and encoding again replaces damaged bytes, for which utf8proc_map() would return an
  // error.
  for (char32_t c : codePoints(s)) clean += fromCodePoint(c);
  utf8proc_uint8_t* out = nullptr;
  auto n = utf8proc_map(reinterpret_cast<const utf8proc_uint8_t*>(clean.data()), utf8proc_ssize_t(clean.size()), &out,
                        utf8proc_option_t(options));
  if (n < 0) return clean;
  std::string result(reinterpret_cast<char*>(out), std::size_t(n));
  // utf8proc_map() allocates its result with malloc(), and the caller owns it.
  std::free(out);
  return result;
}

std::string mapCodePoints(std::string_view s, utf8proc_int32_t (*change)(utf8proc_int32_t)) {
  std::string out;
  for (std::size_t i = 0; i < s.size();) out += fromCodePoint(char32_t(change(utf8proc_int32_t(takeCodePoint(s, i)))));
  return out;
}

char lowerAscii(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }

}  // namespace

std::optional<std::int64_t> number(std::string_view s) {
  std::int64_t v = 0;
  // from_chars() accepts a minus but no plus.
  if (!s.empty() && s[0] == '+') s.remove_prefix(1);
  auto [end, error] = std::from_chars(s.data(), s.data() + s.size(), v);
  // The check of `end` rejects "12a"; `error` covers a number too large for 64 bits.
  if (s.empty() || error != std::errc() || end != s.data() + s.size()) return std::nullopt;
  return v;
}

std::string trim(std::string_view s) {
  auto from = s.find_first_not_of(" \t\r\n");
  if (from == s.npos) return "";
  // There is a last character to find, since `from` exists. For "  ab " the positions are 2 and 3,
  // so the length is 3 - 2 + 1 = 2.
  return std::string(s.substr(from, s.find_last_not_of(" \t\r\n") - from + 1));
}

std::vector<std::string> split(std::string_view s, std::string_view separator) {
  std::vector<std::string> out;
  for (;;) {
    // An empty separator would be found at 0 forever, so the text then stays in one part. "a,,b"
    // gives "a", "" and "b"; an empty text gives one empty part.
    auto at = separator.empty() ? s.npos : s.find(separator);
    out.emplace_back(s.substr(0, at));
    if (at == s.npos) return out;
    s.remove_prefix(at + separator.size());
  }
}

std::string replaceAll(std::string s, std::string_view from, std::string_view to) {
  if (from.empty()) return s;
  // The search goes on behind the inserted text, so replacing "a" with "aa" ends: "aba" becomes
  // "aabaa".
  for (auto at = s.find(from); at != s.npos; at = s.find(from, at + to.size())) s.replace(at, from.size(), to);
  return s;
}

bool startsWithIgnoreCase(std::string_view s, std::string_view start) {
  if (s.size() < start.size()) return false;
  for (std::size_t i = 0; i < start.size(); i++)
    if (lowerAscii(s[i]) != lowerAscii(start[i])) return false;
  return true;
}

int length(std::string_view s) {
  int n = 0;
  for (std::size_t i = 0; i < s.size(); n++) takeCodePoint(s, i);
  return n;
}

std::string sub(std::string_view s, int from, int count) {
  std::size_t i = 0;
  // A negative `from` counts as 0. For sub("Đánh", 1, 2), i stops at byte 2 and `end` at byte 5,
  // which gives "án".
  for (; from > 0 && i < s.size(); from--) takeCodePoint(s, i);
  std::size_t end = i;
  for (; count > 0 && end < s.size(); count--) takeCodePoint(s, end);
  return std::string(s.substr(i, end - i));
}

std::vector<char32_t> codePoints(std::string_view s) {
  std::vector<char32_t> out;
  for (std::size_t i = 0; i < s.size();) out.push_back(takeCodePoint(s, i));
  return out;
}

std::string fromCodePoint(char32_t c) {
  utf8proc_uint8_t b[4];
  auto n = utf8proc_encode_char(utf8proc_int32_t(c), b);
  // Values above 0x10FFFF can't be encoded and become U+FFFD, which can, so the call repeats only
  // once.
  return n > 0 ? std::string(reinterpret_cast<char*>(b), std::size_t(n)) : fromCodePoint(replacement);
}

std::string composed(std::string_view s) {
  // ASCII is already in NFC and has no damaged bytes, so the library can be skipped.
  const bool plain = std::all_of(s.begin(), s.end(), [](char c) { return std::uint8_t(c) < 0x80; });
  return plain ? std::string(s) : normalized(s, UTF8PROC_STABLE | UTF8PROC_COMPOSE);
}
std::string toLower(std::string_view s) { return mapCodePoints(s, utf8proc_tolower); }

std::string withoutMarks(std::string_view s) {
  std::string out = normalized(s, UTF8PROC_STABLE | UTF8PROC_DECOMPOSE | UTF8PROC_STRIPMARK);
  // Unicode doesn't decompose these two letters into a base and a mark, so removing marks leaves
  // them unchanged.
  return replaceAll(replaceAll(out, "đ", "d"), "Đ", "D");
}

std::string withoutLastLetter(std::string_view s) {
  std::size_t last = 0;
  utf8proc_int32_t state = 0, before = -1;
  for (std::size_t i = 0; i < s.size();) {
    auto start = i;
    auto c = utf8proc_int32_t(takeCodePoint(s, i));
    // `last` moves only where a new visible letter begins. If "a" is followed by "e" and a
    // separate accent, it stays at the "e", and "a" is left. An empty text stays empty.
    if (before < 0 || utf8proc_grapheme_break_stateful(before, c, &state)) last = start;
    before = c;
  }
  return std::string(s.substr(0, last));
}
