#pragma once
// Collects big-endian values, for the body of a request or for a record. A number that is too large for its field loses
// its high bits. Not thread-safe.
#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/myReader.h"

class myWriter {
 public:
  void writeByte(std::int64_t v) { put(v, 1); }
  void writeUnsignedByte(std::int64_t v) { put(v, 1); }
  void write(std::int64_t v) { put(v, 1); }
  void writeBoolean(bool v) { put(v, 1); }
  void writeShort(std::int64_t v) { put(v, 2); }
  void writeShortInt(std::int64_t v) { put(v, 2); }
  void writeUnsignedShort(std::int64_t v) { put(v, 2); }
  void writeInt(std::int64_t v) { put(v, 4); }
  void writeLong(std::int64_t v) { put(v, 8); }
  void writeBytes(const Bytes& v) { bytes_.insert(bytes_.end(), v.begin(), v.end()); }
  void writeUTF(std::string_view utf8);  // a 2-byte count, then the bytes; throws above 65535 bytes

  int size() const { return int(bytes_.size()); }
  Bytes toByteArray() const { return Bytes(bytes_.begin(), bytes_.end()); }
  const std::vector<std::int8_t>& written() const { return bytes_; }
  void Close() { bytes_.clear(); }
  void close() { Close(); }

 private:
  void put(std::int64_t v, int bytes);
  std::vector<std::int8_t> bytes_;
};
