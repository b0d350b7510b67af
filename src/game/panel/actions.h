#pragma once
// What the commands of the game screen do, by action id. A feature lists its own beside its code:
//   const Actions rows{{11067, changeZone}, {11032, lockTrade}};
// A second one for an id stops the start. They run inside the TAB whose command was chosen.
#include <initializer_list>

class Value;

class Actions {
 public:
  using Run = void (*)(const Value& param);
  struct Row {
    int id;
    Run run;
  };
  Actions(std::initializer_list<Row> rows);
  static Run find(int id);  // null when nobody has it
};
