#pragma once
// Debug output of the whole program. It prints nothing.
#include <string_view>

namespace Out {
inline void println(std::string_view) {}
inline void logInfo(std::string_view) {}
inline void logWarning(std::string_view) {}
inline void logError(std::string_view) {}
}  // namespace Out
