#pragma once
// The on-screen keyboard of phones. A desktop has none: open() opens nothing.
#include <string>

#include "base/ref.h"

class Command;

namespace ipKeyboard {
constexpr int TEXT = 0, NUMERIC = 1, PASSWORD = 2;
inline void open(const std::string&, int, const std::string&, const Ref<Command>&) {}
}  // namespace ipKeyboard
