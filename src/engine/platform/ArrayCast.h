#pragma once
// Signed bytes of the game, unsigned ones of the machine: the same bits.
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "platform/myReader.h"

namespace ArrayCast {
inline Bytes toSbytes(std::span<const std::uint8_t> b) { return Bytes(b.begin(), b.end()); }
inline std::vector<std::uint8_t> toBytes(const Bytes& b) { return {b.begin(), b.end()}; }
inline std::u16string toChars(const Bytes& b) { return {b.begin(), b.end()}; }  // each byte widened with its sign
inline std::span<const std::uint8_t> view(const Bytes& b) {                     // no copy; valid as long as b
  return {reinterpret_cast<const std::uint8_t*>(b.data()), std::size_t(b.size())};
}
}  // namespace ArrayCast
