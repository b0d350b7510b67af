#pragma once
// The log, and the functions that this folder calls for the time and the current account. The program sets these
// functions once, at its start; tests set their own. Any thread.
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
