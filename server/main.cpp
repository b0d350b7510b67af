#include <signal.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>

#include "practice_server.h"

namespace {

constexpr const char* Usage =
    "practice-server [--port N] [--data DIR] [--save FILE] [--unkind] [--with-parent]\n"
    "  A small game server on 127.0.0.1. Port 0 takes any free one; the default is 14444.\n"
    "  --save FILE keeps the characters; without it they are gone at the end.\n"
    "  --unkind makes it late, short and rude, as other servers are; /unkind in the chat does so, too.\n"
    "  --with-parent ends it together with the program that started it.\n";

practice::PracticeServer* running = nullptr;

void onSignal(int) {
  if (running) running->stop();
}

}  // namespace

int main(int count, char** words) {
  practice::PracticeServer::Options options;
  options.port = 14444;
  const pid_t parent = ::getppid();
  bool withParent = false;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    const bool hasValue = i + 1 < count;
    if (word == "--port" && hasValue) options.port = std::atoi(words[++i]);
    else if (word == "--data" && hasValue) options.data = words[++i];
    else if (word == "--save" && hasValue) options.save = words[++i];
    else if (word == "--unkind") options.unkind = true;
    else if (word == "--with-parent") withParent = true;
    else return std::fputs(Usage, stderr), 2;
  }
  ::signal(SIGTERM, onSignal);
  ::signal(SIGINT, onSignal);
  ::signal(SIGPIPE, SIG_IGN);
  if (withParent) ::prctl(PR_SET_PDEATHSIG, SIGTERM);
  if (withParent && ::getppid() != parent) return 0;  // it ended before the kernel knew what to do then

  try {
    practice::PracticeServer server(options);
    running = &server;
    std::printf("listening on 127.0.0.1:%d\n", server.port());
    std::fflush(stdout);
    server.run();
    running = nullptr;
  } catch (const std::exception& e) {
    std::fprintf(stderr, "practice-server: %s\n", e.what());
    return 1;
  }
  return 0;
}
