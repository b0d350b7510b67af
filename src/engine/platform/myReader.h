#pragma once
// Reads big-endian values from an array of signed bytes. At the end of the data, single bytes read as 0,
// readUTF() returns what is left of the text, and longer numbers throw EndOfData.
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

#include "base/array.h"

using Bytes = Array<std::int8_t>;

struct EndOfData : std::runtime_error {
  EndOfData() : std::runtime_error("end of data") {}
};

class myReader {
 public:
  myReader() = default;
  explicit myReader(Bytes bytes) : buffer_(std::move(bytes)) {}
  explicit myReader(std::string_view resource);  // throws when there is no such resource

  int readByte() { return available() > 0 ? buffer_[position_++] : 0; }
  int read() { return readByte(); }
  int readUnsignedByte() { return std::uint8_t(readByte()); }
  bool readBoolean() { return readByte() > 0; }
  int readShort() { return std::int16_t(readNumber(2)); }
  int readUnsignedShort() { return std::uint16_t(readNumber(2)); }
  int readInt() { return std::int32_t(readNumber(4)); }
  std::int64_t readLong() { return std::int64_t(readNumber(8)); }
  std::string readUTF();        // throws when the length before the text is missing or negative
  int readInto(Bytes& target);  // fills the whole target, with 0 after the end of the data
  Bytes readBytes(int count);   // count bytes; throws when fewer are left

  int available() const { return buffer_.size() - position_; }
  void mark(int = 0) { mark_ = position_; }
  void reset() { position_ = mark_; }
  void Close() { *this = myReader(); }

 private:
  std::uint64_t readNumber(int bytes);

  Bytes buffer_;
  int position_ = 0;
  int mark_ = 0;
};

using InputStream = myReader;
