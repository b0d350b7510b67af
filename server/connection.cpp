#include "connection.h"

#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

namespace practice {
namespace {

constexpr char keyExchange = -27;  // the command of the request for the key and of its reply
constexpr char longMessage = -32;  // begins a message whose length has four bytes instead of two
constexpr int mostReads = 8;
constexpr std::size_t mostUnsent = 16 << 20;  // bytes; if more wait to be sent, the client is disconnected

// Returns the key that both sides really use: each byte is the XOR of all sent key bytes up to this one.
std::string usedKey(std::string key) {
  for (std::size_t i = 1; i < key.size(); i++) key[i] = char(key[i] ^ key[i - 1]);
  return key;
}

}  // namespace

Connection::~Connection() { ::close(socket_); }

bool Connection::handshake() {
  if (in_.size() < 3) return true;
  if (in_[0] != keyExchange || in_[1] != 0 || in_[2] != 0) return false;
  in_.erase(0, 3);
  Out answer(Cmd{keyExchange});
  answer.s8(int(key_.size())).raw(key_);
  send(answer);
  writing_.set(usedKey(key_));
  reading_.set(usedKey(key_));
  reading_.apply(in_.data(), in_.size());
  return true;
}

bool Connection::answerBrowser(const std::function<void(int, std::string_view)>& handle) {
  constexpr std::size_t longest = 8192, method = 4;
  if (in_.find("\r\n\r\n") == std::string::npos) return in_.size() < longest;
  const std::string address = in_.substr(method, in_.find_first_of(" \r", method) - method);
  in_.clear();
  handle(webRequest, address);
  return true;
}

bool Connection::receive(const std::function<void(int, std::string_view)>& handle) {
  char buffer[32768];
  ssize_t got = 0;
  int reads = 0;  // how often data was read; limited, because new data may keep arriving
  for (; reads < mostReads && (got = ::recv(socket_, buffer, sizeof buffer, MSG_DONTWAIT)) > 0; ++reads) {
    if (reading_.ready()) reading_.apply(buffer, std::size_t(got));
    in_.append(buffer, std::size_t(got));
  }
  if (reads == 0) return got < 0 && (errno == EAGAIN || errno == EINTR);
  if (!reading_.ready() && in_.starts_with("GET ")) return answerBrowser(handle);
  if (!reading_.ready() && !handshake()) return false;
  if (!reading_.ready()) return true;

  std::size_t at = 0;
  while (in_.size() - at >= 3) {
    const std::size_t length = std::size_t(std::uint8_t(in_[at + 1]) << 8 | std::uint8_t(in_[at + 2]));
    if (in_.size() - at - 3 < length) break;
    handle(in_[at], std::string_view(in_).substr(at + 3, length));
    at += 3 + length;
  }
  in_.erase(0, at);
  return true;
}

void Connection::send(const Out& message) {
  const std::size_t length = message.body().size();
  std::string frame;
  if (length > 65535) frame.push_back(longMessage);
  frame.push_back(char(message.command()));
  for (int shift = length > 65535 ? 24 : 8; shift >= 0; shift -= 8) frame.push_back(char(length >> shift));
  frame += message.body();
  if (writing_.ready()) writing_.apply(frame.data(), frame.size());
  out_ += frame;
}

bool Connection::flush() {
  while (!out_.empty()) {
    const ssize_t sent = ::send(socket_, out_.data(), out_.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    if (sent < 0 && errno == EINTR) continue;
    if (sent < 0) return errno == EAGAIN && out_.size() <= mostUnsent;
    out_.erase(0, std::size_t(sent));
  }
  return true;
}

}  // namespace practice
