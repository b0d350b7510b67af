#pragma once
// Calculations with values that a server has sent. They can't overflow or divide by zero.
#include <algorithm>
#include <cstdint>

// The length of the filled part of a bar, from 0 to width. 0 if max isn't positive.
inline int scaled(std::int64_t value, std::int64_t max, int width) {
  if (max <= 0 || value <= 0 || width <= 0) return 0;
  if (value >= max) return width;
  return int(__int128(value) * width / max);
}

// Adds money to a purse, or takes it away if amount is negative. The result stops at the limits of an int.
inline void addTo(int& purse, std::int64_t amount) {
  purse = int(std::clamp<std::int64_t>(purse + amount, INT32_MIN, INT32_MAX));
}
