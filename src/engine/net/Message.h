#pragma once
// One message of the protocol: a signed command byte and a body. An outgoing one is written, a received one is read and
// knows the TAB it came in on. It is never touched by two threads at once.
#include <cstdint>

#include "base/ref.h"
#include "platform/myWriter.h"

class Message : public Object {
 public:
  explicit Message(int command = 0) : command(std::int8_t(command)) {}
  Message(int command, Bytes body) : command(std::int8_t(command)), reader_(std::move(body)) {}

  const int command;  // -128..127
  int tab = 0;        // 0-5, where it was received

  myReader& reader() { return reader_; }
  myWriter& writer() { return writer_; }
  Bytes getData() const { return writer_.toByteArray(); }  // what was written
  int getTab() const { return tab; }

 private:
  myReader reader_;
  myWriter writer_;
};
