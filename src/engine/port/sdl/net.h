#pragma once
// The real network: TCP sockets, and HTTP through libcurl with a thread for each request.
#include <map>
#include <mutex>
#include <thread>

#include "port/port.h"

class SystemNet : public port::Net {
 public:
  std::string resolve(const std::string& host) override;
  std::unique_ptr<port::Socket> connect(const std::string& address, int port, port::Ms limit, std::stop_token) override;
  int get(const std::string& url, port::Ms limit, std::size_t maxBytes,
          std::function<void(std::optional<port::Bytes>)> done) override;
  void cancel(int request) override;
  void deliver();  // call every frame: passes on the HTTP replies that have arrived

 private:
  struct Request;
  std::map<int, std::shared_ptr<Request>> requests_;
  int lastRequest_ = 0;
};
