/*
 * Checks the command line, opens the machine, and runs Main on its platform until the program
 * ends. The machine is put to use before Main is built and, being declared first, is destroyed
 * after it. The exit code is 2 for a wrong command line, and 1 after an exception or if Main never
 * got started.
 */
#include <malloc.h>

#include <cstdio>
#include <exception>
#include <optional>
#include <string>
#include <string_view>

#include "app/Main.h"
#include "app/notices.h"
#include "base/text.h"
#include "port/sdl/machine.h"

namespace {
constexpr const char* usage =
    "pelq [--server HOST:PORT] [--local-port PORT] [--qr-service URL]\n"
    "  --server      the game server to play on, first in the list\n"
    "  --local-port  where this machine's practice server listens, if not on 14444\n"
    "  --qr-service  where pictures of bank transfers come from\n";

// A text that is no number gives an empty result and fails like the numbers 0 and 65536.
bool isPort(const std::string& word) {
  const auto port = number(word);
  return port && *port > 0 && *port <= 65535;
}

// There must be exactly one colon: "host:14444" passes, while "host" and "a:b:14444" don't. A
// comma in the host is refused as well.
bool isServer(const std::string& word) {
  const auto parts = split(word, ":");
  return parts.size() == 2 && isPort(parts[1]) && !parts[0].empty() && parts[0].find(',') == word.npos;
}

// Checks the command line. Returns what is wrong with it, or an empty text.
std::string complaint(int count, char** words) {
  for (int i = 1; i < count; i++) {
    const std::string word = words[i];
    // This option carries its value in the same word, so no second word is skipped for it.
    if (word.starts_with("-profile=")) continue;
    if (word != "--server" && word != "--local-port" && word != "--qr-service") return text("unknown option ", word);
    // Moves on to the value, and the loop then steps to the next option. If the option was the
    // last word, i now equals count and there is no value to read.
    if (++i == count) return text(word, " wants a value");
    if (word == "--server" && !isServer(words[i])) return text("--server wants HOST:PORT, not ", words[i]);
    if (word == "--local-port" && !isPort(words[i])) return text("--local-port wants a port, not ", words[i]);
  }
  return "";
}
}  // namespace

int main(int count, char** words) {
  // Only recognised as the first word; anywhere else complaint() reports it as an unknown option.
  if (count > 1 && std::string_view(words[1]) == "--help") return std::fputs(usage, stdout), 0;
  if (const auto wrong = complaint(count, words); !wrong.empty()) {
    std::fprintf(stderr, "pelq: %s\n%s", wrong.c_str(), usage);
    return 2;
  }
  // All threads share one heap. Otherwise each would keep the memory that it has freed.
  mallopt(M_ARENA_MAX, 1);
  // Opening the machine and running the program both happen inside, so an exception destroys what
  // was built so far and ends in a message and exit code 1.
  try {
    auto machine = port::openMachine(count, words);
    port::use(machine->platform());
    Main program;
    if (machine->isDataShared())
      Notices::add("Pelq đang chạy ở một cửa sổ khác với cùng dữ liệu: cài đặt đổi sau cùng sẽ được giữ.");
    if (machine->hasLostSettings())
      Notices::add("Tệp cài đặt đã bị hỏng, chỉ giữ lại được một phần. Hãy kiểm tra các tài khoản và cài đặt của bạn.");
    const int result = port::run(program, machine->platform());
    // The result of the run counts only if Main got started; otherwise even a 0 becomes 1.
    return Main::hasStarted() ? result : 1;
  } catch (const std::exception& e) {
    std::fprintf(stderr, "pelq: %s\n", e.what());
    return 1;
  }
}
