#pragma once
// A message of the protocol: a command and a body. A request is written with writer(), a received message is read with
// reader(). Only one thread may use a message at a time.
#include <cstdint>

#include "base/ref.h"
#include "platform/myWriter.h"

class Message : public Object {
 public:
  explicit Message(int command = 0) : command(std::int8_t(command)) {}
  Message(int command, Bytes body) : command(std::int8_t(command)), reader_(std::move(body)) {}

  const int command;  // -128..127
  int tab = 0;        // 0-5, the account that has received it

  myReader& reader() { return reader_; }
  myWriter& writer() { return writer_; }
  Bytes getData() const { return writer_.toByteArray(); }  // the body of a request
  int getTab() const { return tab; }

 private:
  myReader reader_;
  myWriter writer_;
};
