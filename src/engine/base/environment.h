#pragma once
// What base needs from the running program, set once at start (tests set their own): clocks, the log, the TAB that
// the calling thread works for. Any thread.
#include <cstdint>
#include <string_view>

enum class LogLevel { Info, Warning, Error };

struct Environment {
  std::int64_t (*steadyMs)() = nullptr;  // never jumps; for waits and throttles
  int (*currentTab)() = nullptr;         // 0-5
  void (*log)(LogLevel, std::string_view) = nullptr;
};
extern Environment environment;

std::int64_t steadyMs();
void log(std::string_view line);
void logWarning(std::string_view line);
void logError(std::string_view line);
