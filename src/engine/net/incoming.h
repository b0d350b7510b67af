#pragma once
// The functions that handle the messages of the server. A feature adds rows beside its functions:
//   const Incoming rows({{Cmd::ZoneList, onZoneList}});
// They are called on the main thread, for the account that has received the message. A command can have only one
// function; a second one aborts the program at start.
#include <cstdint>
#include <initializer_list>

class Message;
enum class Cmd : std::int16_t;  // requests/commands.h

class Incoming {
 public:
  using Handler = void (*)(Message&);
  struct Row {
    Cmd command;
    Handler run;
  };
  Incoming(std::initializer_list<Row> rows);
  static Handler find(Cmd command);  // null if the command has no handler
};
