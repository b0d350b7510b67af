#include <algorithm>
#include <cstdio>
#include <string_view>

#include "app/Main.h"
#include "port/sdl/machine.h"

namespace {
constexpr const char* usage =
    "pelq [--server HOST:PORT] [--qr-service URL]\n"
    "  An online role-playing game, six accounts in one window.\n";
constexpr std::string_view options[] = {"--server", "--qr-service"};
}  // namespace

int main(int count, char** words) {
  for (int i = 1; i < count; i += 2) {
    if (std::ranges::count(options, words[i]) > 0 && i + 1 < count) continue;
    const bool isAsked = std::string_view(words[i]) == "--help";
    return std::fputs(usage, isAsked ? stdout : stderr), isAsked ? 0 : 2;
  }
  auto machine = port::openMachine(count, words);
  port::use(machine->platform());
  Main program;
  return port::run(program, machine->platform());
}
