#pragma once
// What the folder "base" needs from the running program: a clock, the number of the current account, and the log. The
// program sets them once, at its start; tests set their own. Any thread.
#include <cstdint>
#include <string_view>

enum class LogLevel { Info, Warning, Error };

struct Environment {
  std::int64_t (*steadyMs)() = nullptr;  // never jumps, unlike the time of day
  int (*currentTab)() = nullptr;         // 0-5, the current account
  void (*log)(LogLevel, std::string_view) = nullptr;
};
extern Environment environment;

std::int64_t steadyMs();
void log(std::string_view line);
void logWarning(std::string_view line);
void logError(std::string_view line);
