/*
 * Delivers log lines and clock readings through the functions set in `environment`, with stderr
 * and the steady clock as the fallback. Log lines pass through printable() on their way out.
 * Errors caught by guard() first pass a table of last log times by tag and account, so a step that
 * fails at each tick can't flood the log.
 */
#include "base/environment.h"

#include <chrono>
#include <cstdio>
#include <map>
#include <mutex>
#include <string>

#include "base/guard.h"
#include "base/text.h"

Environment environment;

namespace {
constexpr std::int64_t sameErrorPauseMs = 5000;

// Replaces control characters. A log line may contain text from a server, which could otherwise fake further lines or
// change the terminal.
std::string printable(std::string_view line) {
  std::string clean(line);
  for (std::size_t i = 0; i < clean.size(); i++) {
    const auto c = std::uint8_t(clean[i]);
    if (c < 32 || c == 127) clean[i] = ' ';
    // U+0080 to U+009F are stored as C2 80 to C2 9F, so the second byte decides: C2 85 becomes two
    // spaces, C2 A0 stays.
    const bool isTwoByteControl = c == 0xC2 && i + 1 < clean.size() && std::uint8_t(clean[i + 1]) < 0xA0;
    if (isTwoByteControl) clean[i] = clean[i + 1] = ' ';
  }
  return clean;
}

void write(LogLevel level, std::string_view received) {
  const std::string line = printable(received);
  if (environment.log) environment.log(level, line);
  else std::fprintf(stderr, "%.*s\n", int(line.size()), line.data());
}
}  // namespace

std::int64_t steadyMs() {
  if (environment.steadyMs) return environment.steadyMs();
  using namespace std::chrono;
  return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

void log(std::string_view line) { write(LogLevel::Info, line); }
void logWarning(std::string_view line) { write(LogLevel::Warning, line); }
void logError(std::string_view line) { write(LogLevel::Error, line); }

void logFailure(std::string_view tag, const std::exception& e) {
  static std::mutex lock;
  static std::map<std::string, std::int64_t> last;
  const int tab = environment.currentTab ? environment.currentTab() : 0;
  const auto now = steadyMs();
  {
    // Held only for the table. The log function runs after the release, so it may get back into
    // logFailure() without a deadlock.
    std::lock_guard hold(lock);
    auto [entry, isNew] = last.try_emplace(text(tag, '#', tab), now);
    // A dropped repeat doesn't move the time: of errors at 0, 3000 and 6000 ms, the first and
    // third are logged.
    if (!isNew && now - entry->second < sameErrorPauseMs) return;
    entry->second = now;
  }
  if (tag.ends_with(' ')) logError(text(tag, e.what()));
  else logError(text("[", tag, "] TAB=", tab + 1, " ", e.what()));
}
