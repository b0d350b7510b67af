#include "platform/myWriter.h"

#include <fstream>
#include <iterator>

#include "base/text.h"

void myWriter::put(std::int64_t v, int bytes) {
  std::int8_t out[8];
  for (int i = 0; i < bytes; i++) out[i] = std::int8_t(v >> (8 * (bytes - 1 - i)));
  bytes_.insert(bytes_.end(), out, out + bytes);
}

void myWriter::writeUTF(std::string_view utf8) {
  if (utf8.size() > 65535) throw std::length_error("text too long for a message");
  writeShort(std::int64_t(utf8.size()));
  bytes_.insert(bytes_.end(), utf8.begin(), utf8.end());
}

void myWriter::convertTextFile(const Array<std::string>& fromAndTo) {
  std::ifstream from(fromAndTo[0], std::ios::binary);
  if (!from) throw std::runtime_error(text("can't read ", fromAndTo[0]));
  const std::string in{std::istreambuf_iterator<char>(from), {}};
  std::string out = "\xEF\xBB\xBF";
  const auto unit = [&](std::size_t i) {
    return i + 1 < in.size() ? char32_t(std::uint8_t(in[i]) | std::uint8_t(in[i + 1]) << 8) : char32_t(0);
  };
  for (std::size_t i = unit(0) == 0xFEFF ? 2 : 0; i + 1 < in.size(); i += 2) {
    char32_t c = unit(i);
    const char32_t low = unit(i + 2);
    if ((c & 0xFC00) == 0xD800 && (low & 0xFC00) == 0xDC00) {
      c = 0x10000 + ((c & 0x3FF) << 10 | (low & 0x3FF));
      i += 2;
    }
    if ((c & 0xFFFFF800) == 0xD800) c = 0xFFFD;  // half a pair
    out += fromCodePoint(c);
  }
  std::ofstream to(fromAndTo[1], std::ios::binary);
  if (!to.write(out.data(), std::streamsize(out.size())).flush())
    throw std::runtime_error(text("can't write ", fromAndTo[1]));
}
