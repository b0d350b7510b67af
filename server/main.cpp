#include <fcntl.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>

#include "practice_server.h"

namespace {

constexpr const char* usage =
    "practice-server [--port N] [--data DIR] [--save FILE] [--unkind] [--with-parent]\n"
    "  A small game server on 127.0.0.1. The default port is 14444 plus a number for each user; 0 takes any free one.\n"
    "  --save FILE    keeps the characters in this file; otherwise they are lost when the server ends. If another\n"
    "                 server uses the file already, this one prints the address of the other and ends.\n"
    "  --unkind       makes the server slow, terse and quick to refuse, like the chat line /unkind.\n"
    "  --with-parent  ends the server when the program that started it has ended and nobody plays any more. If\n"
    "                 another server uses the save file, this one waits and takes its place when it ends.\n";

// A port for each user of the machine, because two may play at the same time.
int usualPort() { return 14444 + int(::getuid() % 1000); }
// With --with-parent, the server stops when its parent has ended and nobody was connected for this time.
constexpr std::chrono::seconds longestIdleTime(5);

volatile sig_atomic_t stopping = 0, orphaned = 0;

// Lets only one server use a save file. The lock file holds that server's port.
class SaveLock {
 public:
  explicit SaveLock(const std::string& save) {
    if (save.empty()) return;
    file_ = ::open((save + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    tryLock();
  }
  bool tryLock() {  // false while another server uses the file
    isUsedByOther_ = ::flock(file_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (isUsedByOther_) return false;
    writePort(0);  // no port yet
    return true;
  }
  bool isUsedByOther() const { return isUsedByOther_; }
  int waitForPort() const {  // waits up to two seconds for the other server's port; 0: none
    for (int i = 0; i < 200; i++) {
      if (const int port = readPort()) return port;
      ::usleep(10'000);
    }
    return 0;
  }
  void writePort(int port) const {
    const std::string text = std::to_string(port) + "\n";
    if (file_ >= 0 && ::pwrite(file_, text.data(), text.size(), 0) < 0) std::perror("practice-server");
  }

 private:
  int readPort() const {
    char text[32] = {};
    return ::pread(file_, text, sizeof text - 1, 0) > 0 ? std::atoi(text) : 0;
  }

  int file_ = -1;
  bool isUsedByOther_ = false;
};

void printAddress(int port) {
  std::printf("listening on 127.0.0.1:%d\n", port);
  std::fflush(stdout);
}

practice::PracticeServer openServer(practice::PracticeServer::Options options, bool mayUseOtherPort) {
  try {
    return practice::PracticeServer(options);
  } catch (const practice::PortTaken&) {
    if (!mayUseOtherPort) throw;
    options.port = 0;
    return practice::PracticeServer(options);
  }
}

void serveUntilStopped(practice::PracticeServer& server) {
  using Clock = std::chrono::steady_clock;
  for (auto lastPlayed = Clock::now(); !stopping;) {
    server.poll(100);
    if (!orphaned || server.clients() > 0) lastPlayed = Clock::now();
    if (Clock::now() - lastPlayed > longestIdleTime) return;
  }
}

}  // namespace

int main(int count, char** words) {
  practice::PracticeServer::Options options;
  const pid_t parent = ::getppid();
  bool withParent = false, mayUseOtherPort = true;
  for (int i = 1; i < count; i++) {
    const std::string word = words[i];
    const bool hasValue = i + 1 < count;
    if (word == "--port" && hasValue) options.port = std::atoi(words[++i]), mayUseOtherPort = false;
    else if (word == "--data" && hasValue) options.data = words[++i];
    else if (word == "--save" && hasValue) options.save = words[++i];
    else if (word == "--unkind") options.unkind = true;
    else if (word == "--with-parent") withParent = true;
    else return std::fputs(usage, stderr), 2;
  }
  ::signal(SIGTERM, [](int) { stopping = 1; });
  ::signal(SIGINT, [](int) { stopping = 1; });
  ::signal(SIGPIPE, SIG_IGN);
  if (withParent) {
    ::setsid();  // a signal from the parent's terminal mustn't end the server, which others may use
    ::signal(SIGUSR1, [](int) { orphaned = 1; });
    ::prctl(PR_SET_PDEATHSIG, SIGUSR1);
    if (::getppid() != parent) orphaned = 1;  // the parent ended before the call of prctl()
  }

  try {
    SaveLock lock(options.save);
    if (lock.isUsedByOther()) {
      options.port = lock.waitForPort();
      if (options.port == 0) throw std::runtime_error(options.save + " is in use");
      printAddress(options.port);
      // The other server may stop while the program that started this one still runs, so wait to take over.
      while (withParent && !stopping && !orphaned && !lock.tryLock()) ::usleep(200'000);
      if (lock.isUsedByOther()) return 0;
      mayUseOtherPort = false;
    } else if (mayUseOtherPort) {
      options.port = usualPort();
    }
    auto server = openServer(options, mayUseOtherPort);
    lock.writePort(server.port());
    printAddress(server.port());
    serveUntilStopped(server);
  } catch (const std::exception& e) {
    std::fprintf(stderr, "practice-server: %s\n", e.what());
    return 1;
  }
  return 0;
}
