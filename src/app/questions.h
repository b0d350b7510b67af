#pragma once
// A question over the running TAB: the command is its first answer, "no" the other, which only closes it. Main thread.
#include <string>

#include "base/ref.h"

class Command;

namespace GameCanvas {
void ask(const std::string& question, const Ref<Command>& yes);
}
