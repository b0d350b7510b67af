/*
 * Turns text into a QR code and writes it out as an uncompressed 24-bit bitmap: 54 bytes of
 * headers, then the rows of pixels.
 */
#include "qr_code.h"

#include <qrencode.h>

#include <cstdint>
#include <memory>

namespace practice {
namespace {

void put(std::string& file, std::uint32_t value, int bytes) {
  for (int i = 0; i < bytes; i++) file.push_back(char(value >> 8 * i));
}

}  // namespace

std::string qrPicture(const std::string& text) {
  constexpr int smallest = 0;  // the smallest size that the text fits in
  const std::unique_ptr<QRcode, decltype(&QRcode_free)> code(
      QRcode_encodeString8bit(text.c_str(), smallest, QR_ECLEVEL_L), QRcode_free);
  if (!code) return "";
  constexpr int scale = 4, border = 4;
  const int size = code->width;
  const auto isDark = [&](int x, int y) {
    // Positions outside the code count as light, which makes the border. Only the lowest bit of a
    // module's byte tells dark from light.
    return x >= 0 && y >= 0 && x < size && y < size && (code->data[y * size + x] & 1);
  };
  // Bitmap rows must fill a multiple of 4 bytes. 21 modules give a side of (21 + 8) * 4 = 116 and
  // rows of 348 bytes, which need no padding.
  const auto side = std::uint32_t((size + 2 * border) * scale), head = 54u, row = (side * 3 + 3) / 4 * 4;

  std::string file = "BM";
  for (const std::uint32_t value : {head + row * side, 0u, head, 40u, side, side}) put(file, value, 4);
  put(file, 1, 2), put(file, 24, 2);
  for (const std::uint32_t value : {0u, row * side, 2835u, 2835u, 0u, 0u}) put(file, value, 4);
  for (int y = int(side) - 1; y >= 0; y--) {  // a bitmap file begins with its lowest row
    for (int x = 0; x < int(side); x++) file.append(3, isDark(x / scale - border, y / scale - border) ? '\0' : '\xFF');
    file.append(row - side * 3, '\0');
  }
  return file;
}

}  // namespace practice
