#include "qr_code.h"

#include <array>
#include <cstdint>
#include <cstdlib>
#include <vector>

namespace practice {
namespace {

// Version 5 with the lowest error correction: 37 x 37 dots, 108 bytes of data and 26 of correction in one block.
constexpr int size = 37, dataBytes = 108, checkBytes = 26, alignment = 30;
constexpr int format = 0b111011111000100;  // the format bits for that level and mask 0
constexpr std::size_t longestText = dataBytes - 2;

using Bytes = std::vector<std::uint8_t>;

// Returns the data of a code: a mode of 4 bits, a length of 8 bits, the text, and filler to the end.
Bytes dataOf(const std::string& text) {
  Bytes data{std::uint8_t(0x40 | text.size() >> 4), std::uint8_t(text.size() << 4)};
  for (const char c : text) {
    const auto byte = std::uint8_t(c);
    data.back() = std::uint8_t(data.back() | byte >> 4);
    data.push_back(std::uint8_t(byte << 4));
  }
  for (std::uint8_t filler = 0xEC; data.size() < dataBytes; filler ^= 0xEC ^ 0x11) data.push_back(filler);
  return data;
}

int times(int a, int b) {  // multiplies in the finite field of 256 elements
  int product = 0;
  for (int bit = 7; bit >= 0; bit--) {
    product = (product << 1) ^ (product >> 7) * 0x11D;
    product ^= (b >> bit & 1) * a;
  }
  return product;
}

// Returns the bytes for error correction: the remainder of dividing the data by (x - 1)(x - 2)(x - 4) ...
Bytes checkOf(const Bytes& data) {
  std::array<int, checkBytes> divisor{};
  divisor.back() = 1;
  for (int i = 0, root = 1; i < checkBytes; i++, root = times(root, 2)) {
    for (std::size_t k = 0; k < divisor.size(); k++)
      divisor[k] = times(divisor[k], root) ^ (k + 1 < divisor.size() ? divisor[k + 1] : 0);
  }
  Bytes rest(checkBytes);
  for (const auto byte : data) {
    const int factor = byte ^ rest.front();
    rest.erase(rest.begin());
    rest.push_back(0);
    for (std::size_t k = 0; k < rest.size(); k++) rest[k] ^= std::uint8_t(times(divisor[k], factor));
  }
  return rest;
}

class Code {
 public:
  explicit Code(const Bytes& bytes) {
    for (int i = 0; i < size; i++) set(6, i, i % 2 == 0), set(i, 6, i % 2 == 0);
    for (const auto& [x, y] : {std::pair{3, 3}, {size - 4, 3}, {3, size - 4}}) drawTarget(x, y, 4);
    drawTarget(alignment, alignment, 2);
    drawFormat();
    drawData(bytes);
  }
  bool isDark(int x, int y) const {
    return x >= 0 && y >= 0 && x < size && y < size && dots_[std::size_t(y * size + x)].dark;
  }

 private:
  struct Dot {
    bool dark = false, fixed = false;
  };
  Dot& at(int x, int y) { return dots_.at(std::size_t(y * size + x)); }
  void set(int x, int y, bool dark) { at(x, y) = {dark, true}; }

  // Draws nested squares. The large ones, with a reach of 4, have a white edge.
  void drawTarget(int middleX, int middleY, int reach) {
    for (int dy = -reach; dy <= reach; dy++) {
      for (int dx = -reach; dx <= reach; dx++) {
        const int x = middleX + dx, y = middleY + dy, ring = std::max(std::abs(dx), std::abs(dy));
        if (x >= 0 && y >= 0 && x < size && y < size) set(x, y, ring != 4 && ring != (reach == 4 ? 2 : 1));
      }
    }
  }

  void drawFormat() {
    const auto bit = [](int i) { return (format >> i & 1) != 0; };
    for (int i = 0; i < 15; i++) {
      const int nearY = i < 6 ? i : i < 8 ? i + 1 : 8, nearX = i < 8 ? 8 : i == 8 ? 7 : 14 - i;
      set(nearX, nearY, bit(i));
      i < 8 ? set(size - 1 - i, 8, bit(i)) : set(8, size - 15 + i, bit(i));
    }
    set(8, size - 8, true);
  }

  // Fills in the data in pairs of columns from the right, up and down in turn, around the fixed dots.
  void drawData(const Bytes& bytes) {
    std::size_t next = 0;
    bool up = true;
    for (int right = size - 1; right > 0; right -= 2, up = !up) {
      if (right == 6) right = 5;
      for (int step = 0; step < size; step++) {
        const int y = up ? size - 1 - step : step;
        for (int x = right; x > right - 2; x--) {
          if (at(x, y).fixed) continue;
          const bool bit = next < bytes.size() * 8 && (bytes[next / 8] >> (7 - next % 8) & 1);
          next++;
          at(x, y).dark = bit != ((x + y) % 2 == 0);
        }
      }
    }
  }

  std::array<Dot, size * size> dots_;
};

void put(std::string& file, std::uint32_t value, int bytes) {
  for (int i = 0; i < bytes; i++) file.push_back(char(value >> 8 * i));
}

}  // namespace

std::string qrPicture(const std::string& text) {
  constexpr int scale = 4, border = 4, side = (size + 2 * border) * scale;
  constexpr std::uint32_t head = 54, row = (side * 3 + 3) / 4 * 4;
  Bytes bytes = dataOf(text.substr(0, longestText));
  const Bytes check = checkOf(bytes);
  bytes.insert(bytes.end(), check.begin(), check.end());
  const Code code(bytes);

  std::string file = "BM";
  for (const std::uint32_t value : {head + row * side, 0u, head, 40u, std::uint32_t{side}, std::uint32_t{side}})
    put(file, value, 4);
  put(file, 1, 2), put(file, 24, 2);
  for (const std::uint32_t value : {0u, row * side, 2835u, 2835u, 0u, 0u}) put(file, value, 4);
  for (int y = side - 1; y >= 0; y--) {  // a bitmap file begins with its lowest row
    for (int x = 0; x < side; x++) file.append(3, code.isDark(x / scale - border, y / scale - border) ? '\0' : '\xFF');
    file.append(row - side * 3, '\0');
  }
  return file;
}

}  // namespace practice
