#pragma once
// What the running TAB's player is asked, over everything else. Main thread.
#include <initializer_list>
#include <string>

#include "base/ref.h"

class Command;

namespace GameCanvas {
void ask(const std::string& question, const Ref<Command>& yes);  // the other answer is "no", which only closes it
void showMenu(std::initializer_list<Ref<Command>> entries);      // null ones are left out
}  // namespace GameCanvas
