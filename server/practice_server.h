#pragma once
// A small game server for this machine: it listens on the loopback address only and takes any account with any
// password. Single-threaded: run() serves until stop(); a test calls poll() itself.

#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

namespace practice {

struct PortTaken : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class PracticeServer {
 public:
  struct Options {
    int port = 0;                         // 0: any free one
    std::string data;                     // the folder with maps and tables; "" looks beside the program and above it
    std::string pictures;                 // the folder with x1 to x4; "" looks in the same places
    std::string save;                     // a file for the characters; "" keeps them in memory
    std::function<std::int64_t()> clock;  // milliseconds; a test may move it by hand
    bool unkind = false;                  // late, short and rude, as other servers are: see unkind.cpp
    unsigned seed = 0;                    // of its chances; 0: another one at each start
  };

  explicit PracticeServer(Options options);
  ~PracticeServer();

  int port() const;
  void poll(int milliseconds);  // waits that long at most for something to do, and does it
  void run();
  void stop();          // may be called from another thread
  int clients() const;  // connected now

  // For whoever counts what the characters' programs ask for.
  using Listener = std::function<void(const std::string& character, int command, std::string_view body)>;
  void hear(Listener listener);

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

}  // namespace practice
