#pragma once
// Converts between the signed bytes of the game's data and the unsigned bytes of the engine. The bits stay the same.
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "platform/myReader.h"

namespace ArrayCast {
inline Bytes toSbytes(std::span<const std::uint8_t> b) { return Bytes(b.begin(), b.end()); }
inline std::vector<std::uint8_t> toBytes(const Bytes& b) { return {b.begin(), b.end()}; }
inline std::u16string toChars(const Bytes& b) { return {b.begin(), b.end()}; }  // -1 becomes 0xFFFF
inline std::span<const std::uint8_t> view(const Bytes& b) {                     // no copy; valid as long as b
  return {reinterpret_cast<const std::uint8_t*>(b.data()), std::size_t(b.size())};
}
}  // namespace ArrayCast
