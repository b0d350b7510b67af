/*
 * Decodes message bodies from front to back, appends outgoing ones, and XORs bytes with a
 * repeating key. Each read of a Reader passes through nextBytes, so its one length check covers
 * numbers, texts and raw bytes.
 */
#include "wire.h"

namespace practice {

std::string_view Reader::nextBytes(std::size_t count) {
  if (count > rest_.size()) throw BadMessage("the body ends too early");
  const std::string_view taken = rest_.substr(0, count);
  rest_.remove_prefix(count);
  return taken;
}

std::uint64_t Reader::number(int bytes) {
  std::uint64_t value = 0;
  // The bytes 0x01 0x2C give 1 << 8 | 44 = 300. The unsigned cast stops a byte above 127 from
  // spreading its sign over the higher bits.
  for (const char c : nextBytes(std::size_t(bytes))) value = value << 8 | std::uint8_t(c);
  return value;
}

std::string Reader::name() {
  std::string text = this->text();
  for (const char c : text) {
    // Without the cast, UTF-8 bytes above 127 could be negative and count as control characters.
    if (std::uint8_t(c) < ' ') throw BadMessage("a name with a control character");
  }
  return text;
}

std::string Reader::bytes(int length) {
  if (length < 0) throw BadMessage("a negative length");
  return std::string(nextBytes(std::size_t(length)));
}

Cmd commandOf(int firstByte, Reader& in) {
  const bool isFamily = firstByte == -28 || firstByte == -29 || firstByte == -30 || firstByte == -124;
  return Cmd{isFamily ? inFamily(firstByte, in.s8()) : std::int16_t(firstByte)};
}

Out& Out::number(std::uint64_t v, int bytes) {
  for (int shift = (bytes - 1) * 8; shift >= 0; shift -= 8) body_.push_back(char(v >> shift));
  return *this;
}

Out& Out::text(std::string_view v) {
  std::size_t length = std::min<std::size_t>(v.size(), 65535);
  while (length < v.size() && length > 0 && (v[length] & 0xC0) == 0x80) length--;  // doesn't cut a letter in half
  return u16(int(length)).raw(v.substr(0, length));
}

Out& Out::raw(std::string_view v) {
  body_.append(v);
  return *this;
}

void KeyStream::apply(char* bytes, std::size_t count) {
  for (std::size_t i = 0; i < count; i++) {
    // XOR undoes itself, so both directions use this. The key must not be empty, or the modulo
    // divides by zero.
    bytes[i] = char(bytes[i] ^ key_[position_]);
    position_ = (position_ + 1) % key_.size();
  }
}

}  // namespace practice
