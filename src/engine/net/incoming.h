#pragma once
// The table of incoming commands. A feature lists its own beside the handlers:
//   const Incoming rows({{Cmd::ZoneList, onZoneList}});
// A second handler for one command stops the start. Handlers run on the main thread inside the TAB the message belongs
// to.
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
  static Handler find(Cmd command);  // null when nobody listens
};
