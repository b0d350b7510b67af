#pragma once
// The table of incoming commands. A feature lists its own beside the handlers:
//   const Incoming rows(Family::Main, {{36, onZoneList}});
// A second handler for one id stops the start. Handlers run on the main thread inside the TAB the message belongs to.
#include <initializer_list>

class Message;

enum class Family { Main, Minus30, Minus28, Minus29, Minus124 };

class Incoming {
 public:
  using Handler = void (*)(Message&);
  struct Row {
    int id;
    Handler run;
  };
  Incoming(Family family, std::initializer_list<Row> rows);
  static Handler find(Family family, int id);  // null when nobody listens
};
