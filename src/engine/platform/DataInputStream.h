#pragma once
// Reads game data and resource files. Any thread, but only one at a time may use a stream.
#include <string_view>

#include "base/ref.h"
#include "platform/myReader.h"

class DataInputStream : public Object, public myReader {
 public:
  using myReader::myReader;
  int read() { return readUnsignedByte(); }  // 0..255; myReader::read() returns -128..127
  void close() { Close(); }

  // Throws if there is no such file.
  static Ref<DataInputStream> openResource(std::string_view name) { return make<DataInputStream>(name); }
  static Ref<DataInputStream> create(std::string_view name) { return openResource(name); }
};
