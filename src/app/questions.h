#pragma once
// What the running TAB's player is asked, over everything else. Main thread.
#include <initializer_list>
#include <optional>
#include <string>

#include "base/value.h"
#include "ui/Action.h"

class Command;

namespace GameCanvas {
std::optional<int> typedNumber();                                // in the input dialog; none: it is no number that fits
void ask(const std::string& question, const Ref<Command>& yes);  // the other answer is "no", which only closes it
void showMenu(std::initializer_list<Ref<Command>> entries);      // null ones are left out

struct MenuEntry {
  std::string caption;
  Action run;  // none: left out
};
void showMenu(std::initializer_list<MenuEntry> entries, const Value& param = {});  // which all of them carry
}  // namespace GameCanvas
