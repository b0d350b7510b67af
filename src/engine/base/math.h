#pragma once
// Arithmetic on values from outside: no overflow, no division by zero.
#include <algorithm>
#include <cstdint>

// How much of width a bar shows: 0 without a maximum, never more than width.
inline int scaled(std::int64_t value, std::int64_t max, int width) {
  if (max <= 0 || value <= 0 || width <= 0) return 0;
  if (value >= max) return width;
  return int(__int128(value) * width / max);
}

// What comes into a purse or goes out of it. A full one stays full, as the server's does.
inline void addTo(int& purse, std::int64_t amount) {
  purse = int(std::clamp<std::int64_t>(purse + amount, INT32_MIN, INT32_MAX));
}
