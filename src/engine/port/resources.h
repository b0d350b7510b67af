#pragma once
// Reads the files that come with the program. A path such as "res/x2/hd/btnl" may omit the file extension. Any thread.
#include <optional>
#include <string_view>

#include "port/port.h"

namespace resources {
std::optional<port::Bytes> read(std::string_view path);
}
