#pragma once
// The connection to one client: reads and sends messages, encrypted with the session key. Never blocks. It also accepts
// HTTP requests, which arrive as the message webRequest.

#include <functional>
#include <string>
#include <string_view>

#include "wire.h"

namespace practice {

constexpr int webRequest = 1000;  // the command of an HTTP request; its body is the address; answer with sendRaw()

class Connection {
 public:
  Connection(int socket, std::string key) : socket_(socket), key_(std::move(key)) {}
  ~Connection();
  Connection(const Connection&) = delete;
  Connection& operator=(const Connection&) = delete;

  int socket() const { return socket_; }
  bool wantsToWrite() const { return !out_.empty(); }

  // Reads what has arrived and hands over every complete message. False: the client has gone or sends invalid data.
  bool receive(const std::function<void(int command, std::string_view body)>& handle);
  void send(const Out& message);
  void sendRaw(const std::string& bytes) { out_ += bytes; }
  bool flush();

 private:
  bool handshake();
  bool answerBrowser(const std::function<void(int command, std::string_view body)>& handle);

  int socket_;
  std::string key_;
  KeyStream reading_, writing_;
  std::string in_, out_;
};

}  // namespace practice
