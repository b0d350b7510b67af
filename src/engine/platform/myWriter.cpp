/*
 * Appends numbers and texts to a growing byte array, in the form that myReader reads.
 */
#include "platform/myWriter.h"

#include <stdexcept>

void myWriter::put(std::int64_t v, int bytes) {
  std::int8_t out[8];
  // The highest byte goes first: 258 in two bytes becomes 1, 2.
  for (int i = 0; i < bytes; i++) out[i] = std::int8_t(v >> (8 * (bytes - 1 - i)));
  bytes_.insert(bytes_.end(), out, out + bytes);
}

void myWriter::writeUTF(std::string_view utf8) {
  if (utf8.size() > 65535) throw std::length_error("text too long for a message");
  writeShort(std::int64_t(utf8.size()));
  bytes_.insert(bytes_.end(), utf8.begin(), utf8.end());
}
