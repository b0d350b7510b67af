/*
 * Loads resources and decodes values from the buffer, moving one shared position forward with each
 * read.
 */
#include "platform/myReader.h"

#include "base/text.h"
#include "platform/ArrayCast.h"
#include "port/port.h"

myReader::myReader(std::string_view resource) {
  auto bytes = port::get().store.resource(resource);
  if (!bytes) throw std::runtime_error(text("no resource ", resource));
  buffer_ = ArrayCast::toSbytes(*bytes);
}

std::uint64_t myReader::readNumber(int bytes) {
  if (available() < bytes) throw EndOfData();
  std::uint64_t v = 0;
  const auto* p = buffer_.data() + position_;
  // Without the unsigned cast, a negative byte would set all higher bits. The bytes 01 FF give
  // 511.
  for (int i = 0; i < bytes; i++) v = v << 8 | std::uint8_t(p[i]);
  position_ += bytes;
  return v;
}

std::string myReader::readUTF() {
  const int length = readShort();
  if (length < 0) throw std::runtime_error("negative text length");
  std::string s(reinterpret_cast<const char*>(buffer_.data()) + position_, std::size_t(std::min(length, available())));
  // Moves on by the bytes taken from the buffer, before composed() gets the text, since the length
  // of its result doesn't matter for the position.
  position_ += int(s.size());
  return composed(s);
}

int myReader::readInto(Bytes& target) {
  for (auto& b : target) b = std::int8_t(readByte());
  return target.size();
}

Bytes myReader::readBytes(int count) {
  // Checked before the position moves, so a failed call consumes nothing.
  if (count < 0 || count > available()) throw EndOfData();
  const auto* from = buffer_.data() + position_;
  position_ += count;
  return Bytes(from, from + count);
}
