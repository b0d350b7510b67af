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
    "pelq [--server HOST:PORT] [--qr-service URL]\n"
    "  --server      the game server to play on, first in the list\n"
    "  --qr-service  where pictures of bank transfers come from\n";

bool isServer(const std::string& word) {
  const auto parts = split(word, ":");
  const auto port = parts.size() == 2 ? number(parts[1]) : std::nullopt;
  return port && !parts[0].empty() && parts[0].find(',') == word.npos && *port > 0 && *port <= 65535;
}

// What is wrong with the command line; empty when nothing is.
std::string complaint(int count, char** words) {
  for (int i = 1; i < count; i++) {
    const std::string word = words[i];
    if (word.starts_with("-profile=")) continue;
    if (word != "--server" && word != "--qr-service") return text("unknown option ", word);
    if (++i == count) return text(word, " wants a value");
    if (word == "--server" && !isServer(words[i])) return text("--server wants HOST:PORT, not ", words[i]);
  }
  return "";
}
}  // namespace

int main(int count, char** words) {
  if (count > 1 && std::string_view(words[1]) == "--help") return std::fputs(usage, stdout), 0;
  if (const auto wrong = complaint(count, words); !wrong.empty()) {
    std::fprintf(stderr, "pelq: %s\n%s", wrong.c_str(), usage);
    return 2;
  }
  mallopt(M_ARENA_MAX, 1);  // or each thread keeps for itself what it has freed
  try {
    auto machine = port::openMachine(count, words);
    port::use(machine->platform());
    Main program;
    if (machine->isShared())
      Notices::add("Pelq đang chạy ở một cửa sổ khác với cùng dữ liệu: cài đặt đổi sau cùng sẽ được giữ.");
    if (machine->isRenewed())
      Notices::add("Tệp cài đặt đã bị hỏng, chỉ giữ lại được một phần. Hãy kiểm tra các tài khoản và cài đặt của bạn.");
    const int result = port::run(program, machine->platform());
    return Main::hasStarted() ? result : 1;
  } catch (const std::exception& e) {
    std::fprintf(stderr, "pelq: %s\n", e.what());
    return 1;
  }
}
