#pragma once
// What the running TAB's player is asked, over everything else. Main thread.
#include <initializer_list>
#include <string>

#include "base/value.h"

class Command;

namespace GameCanvas {
void ask(const std::string& question, const Ref<Command>& yes);  // the other answer is "no", which only closes it
void showMenu(std::initializer_list<Ref<Command>> entries);      // null ones are left out

struct MenuEntry {
  std::string caption;
  int action;  // 0: left out
};
void showMenu(std::initializer_list<MenuEntry> entries, const Value& param = {});  // which all of them carry
}  // namespace GameCanvas
