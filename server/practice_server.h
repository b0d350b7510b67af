#pragma once
// A small game server for this machine. It listens on the loopback address only, and accepts any account and password;
// only accounts that were registered since its start need their password. Single-threaded: either call run(), which
// serves until stop(), or call poll() again and again.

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
    std::string data;                     // the folder with maps and tables; "": search for it
    std::string pictures;                 // the folder with the pictures for each zoom (x1 to x4); "": search for it
    std::string save;                     // a file for the characters; "" keeps them in memory
    std::function<std::int64_t()> clock;  // returns milliseconds; empty: the real time
    bool unkind = false;                  // behaves like a difficult server, see unkind.cpp
    unsigned seed = 0;                    // for random numbers; 0: a new one at each start
  };

  explicit PracticeServer(Options options);  // throws PortTaken if it can't listen on the port
  ~PracticeServer();

  int port() const;
  // Waits at most this long for messages and handles them. Then runs a tick if one is due.
  void poll(int milliseconds);
  void run();
  void stop();          // may be called from another thread
  int clients() const;  // connected now

  // For tests: the listener gets every message from clients whose character is in the game.
  using Listener = std::function<void(const std::string& character, int command, std::string_view body)>;
  void setListener(Listener listener);

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

}  // namespace practice
