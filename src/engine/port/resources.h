#pragma once
// The files that come with the program. A name is a path from "res/" on, with or without its ending. Any thread.
#include <optional>
#include <string_view>

#include "port/port.h"

namespace resources {
std::optional<port::Bytes> read(std::string_view path);
}
