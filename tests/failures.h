#pragma once
// The output of failed tests. CMakeLists.txt includes this file in all tests; otherwise googletest would print the
// memory of an Array instead of its elements.
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdint>
#include <source_location>
#include <string>
#include <vector>

#include "base/array.h"
#include "base/text.h"
#include "requests/commands.h"

inline std::string hex(const Array<std::int8_t>& bytes) {
  std::string s;
  for (std::uint8_t b : bytes) s += text("0123456789ABCDEF"[b >> 4], "0123456789ABCDEF"[b & 15]);
  return s;
}

// Prints the first bytes in hexadecimal and as ASCII letters: 00 06 4E 61 72 75 74 6F "..Naruto".
inline void PrintTo(const Array<std::int8_t>& bytes, std::ostream* out) {
  constexpr int most = 100;
  std::string letters;
  for (auto b : Array<std::int8_t>(bytes.begin(), bytes.begin() + std::min(bytes.size(), most))) {
    *out << hex({b}) << ' ';
    letters += b >= ' ' && b < 127 ? char(b) : '.';
  }
  *out << '"' << letters << '"';
  if (bytes.size() > most) *out << " and " << bytes.size() - most << " more bytes";
}
inline void PrintTo(Cmd command, std::ostream* out) {
  const auto name = nameOf(command);
  *out << (name.empty() ? text("command ", int(command)) : std::string(name));
}
template <class T>
void PrintTo(const Array<T>& all, std::ostream* out) {
  *out << testing::PrintToString(std::vector<T>(all.begin(), all.end()));
}

// For functions that wait for a condition. With a last parameter "Caller caller = Caller::current()", a failure names
// the line of the test that has called the function.
using Caller = std::source_location;
inline void expectCameTrue(bool hasComeTrue, Caller caller, const std::string& what = "the condition never came true") {
  if (!hasComeTrue) ADD_FAILURE_AT(caller.file_name(), int(caller.line())) << what;
}
