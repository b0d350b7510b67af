#pragma once
// Reads stored records and packaged resource files. Any thread may open one.
#include <string_view>

#include "base/ref.h"
#include "platform/myReader.h"

class DataInputStream : public Object, public myReader {
 public:
  using myReader::myReader;
  int read() { return readUnsignedByte(); }  // 0..255, unlike a myReader's
  void close() { Close(); }

  static Ref<DataInputStream> openResource(std::string_view name) { return make<DataInputStream>(name); }  // or throws
  static Ref<DataInputStream> create(std::string_view name) { return openResource(name); }
};
