#pragma once
// Functions for texts. Texts are UTF-8 in composed form (NFC). Lengths and positions count code points, not bytes.
// text() joins its arguments into one text.
#include <charconv>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

inline void put(std::string& s, std::string_view v) { s += v; }
template <std::same_as<bool> B>
void put(std::string& s, B v) {
  s += v ? "True" : "False";
}
template <class N>
requires(std::is_arithmetic_v<N> && !std::is_same_v<N, bool>) void put(std::string& s, N v) {
  char b[32];
  if constexpr (std::is_same_v<N, char>) s += v;
  else s.append(b, std::to_chars(b, b + sizeof b, v).ptr);
}
template <class... A>
std::string text(const A&... a) {
  std::string s;
  (put(s, a), ...);
  return s;
}

// Reads a whole number. std::nullopt if the text contains anything else, even a space.
std::optional<std::int64_t> number(std::string_view s);

std::string trim(std::string_view s);
std::vector<std::string> split(std::string_view s, std::string_view separator);
std::string replaceAll(std::string s, std::string_view from, std::string_view to);
bool startsWithIgnoreCase(std::string_view s, std::string_view start);  // ignores the case of ASCII letters only

int length(std::string_view utf8);                                      // code points
std::string sub(std::string_view utf8, int from, int count = 1 << 30);  // counts code points; may reach beyond the end
std::vector<char32_t> codePoints(std::string_view utf8);                // damaged bytes read as U+FFFD
std::string fromCodePoint(char32_t c);
// Converts a text to NFC and replaces damaged bytes. Call it for each text that comes from outside the program.
std::string composed(std::string_view utf8);
std::string toLower(std::string_view utf8);
std::string withoutMarks(std::string_view utf8);       // "Đánh quái" -> "Danh quai"
std::string withoutLastLetter(std::string_view utf8);  // for Backspace: removes a letter with its accents
