/*
 * Turns a received message into its Cmd by peeking at the data, and a Cmd back into its name for
 * logs.
 */
#include "requests/commands.h"

#include "net/Message.h"

Cmd commandOf(Message& m) {
  auto& in = m.reader();
  const bool isFamily = m.command == -30 || m.command == -28 || m.command == -29 || m.command == -124;
  // An empty family message keeps the bare number, such as Cmd(-30). With a first byte of 5 it
  // becomes -30 * 256 + 5 = -7675.
  if (!isFamily || in.available() == 0) return Cmd(m.command);
  in.mark();
  const int number = in.readByte();
  in.reset();
  return Cmd(inFamily(m.command, number));
}

std::string_view nameOf(Cmd c) {
  switch (c) {
#define NAMED(name, number) \
  case Cmd::name:           \
    return #name;
#define MAIN NAMED
#define CHARACTER NAMED
#define DATA NAMED
#define LOGIN NAMED
#define PANEL NAMED
#include "requests/commands.def"
  }
  return "";
}
