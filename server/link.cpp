/*
 * Turns the bytes of one client's socket into commands and queues the replies. receive() collects
 * bytes in in_, lets handshake() exchange the key once and then hands over each complete frame; a
 * browser's GET request goes to answerBrowser() instead. send() only appends to out_, and flush()
 * passes on as much as the socket accepts. A false result from receive() or flush() means that the
 * link is finished.
 */
#include "link.h"

#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

namespace practice {
namespace {

constexpr char Hello = -27;
constexpr char Extended = -32;
constexpr std::size_t MostWaiting = 16 << 20;  // a client that reads nothing is not waited for longer than this

// Each key byte in force is the XOR of all key bytes sent up to it.
std::string inForce(std::string key) {
  for (std::size_t i = 1; i < key.size(); ++i) key[i] = static_cast<char>(key[i] ^ key[i - 1]);
  return key;
}

}  // namespace

Link::~Link() { ::close(socket_); }

bool Link::handshake() {
  if (in_.size() < 3) return true;
  if (in_[0] != Hello || in_[1] != 0 || in_[2] != 0) return false;
  in_.erase(0, 3);
  Out answer(Hello);
  answer.s8(static_cast<int>(key_.size())).raw(key_);
  // The key must go out before writing_ is set, or the client couldn't read it. Bytes that arrived
  // right behind the hello are still enciphered, so they are deciphered below.
  send(answer);
  writing_.set(inForce(key_));
  reading_.set(inForce(key_));
  reading_.apply(in_.data(), in_.size());
  return true;
}

bool Link::answerBrowser(const std::function<void(int, std::string_view)>& handle) {
  constexpr std::size_t Longest = 8192, Method = 4;
  if (in_.find("\r\n\r\n") == std::string::npos) return in_.size() < Longest;
  const std::string address = in_.substr(Method, in_.find_first_of(" \r", Method) - Method);
  in_.clear();
  handle(WebRequest, address);
  return true;
}

bool Link::receive(const std::function<void(int, std::string_view)>& handle) {
  char buffer[32768];
  const ssize_t got = ::recv(socket_, buffer, sizeof buffer, MSG_DONTWAIT);
  if (got == 0) return false;
  if (got < 0) return errno == EAGAIN || errno == EINTR;
  // Each byte is deciphered once, on arrival, so in_ can keep an incomplete frame for the next
  // call.
  if (reading_.ready()) reading_.apply(buffer, static_cast<std::size_t>(got));
  in_.append(buffer, static_cast<std::size_t>(got));
  if (!reading_.ready() && in_.starts_with("GET ")) return answerBrowser(handle);
  if (!reading_.ready() && !handshake()) return false;
  if (!reading_.ready()) return true;

  std::size_t at = 0;
  while (in_.size() - at >= 3) {
    // Both bytes are made unsigned first, because char may be signed; 1 and 44 give 300.
    const std::size_t length =
        static_cast<std::size_t>(static_cast<std::uint8_t>(in_[at + 1]) << 8 | static_cast<std::uint8_t>(in_[at + 2]));
    if (in_.size() - at - 3 < length) break;
    handle(in_[at], std::string_view(in_).substr(at + 3, length));
    at += 3 + length;
  }
  in_.erase(0, at);
  return true;
}

// A body of 70000 bytes gets the Extended mark and the length bytes 0, 1, 17, 112; up to 65535,
// two length bytes are enough.
void Link::send(const Out& message) {
  const std::size_t length = message.body().size();
  std::string frame;
  if (length > 65535) frame.push_back(Extended);
  frame.push_back(static_cast<char>(message.command()));
  for (int shift = length > 65535 ? 24 : 8; shift >= 0; shift -= 8) frame.push_back(static_cast<char>(length >> shift));
  frame += message.body();
  if (writing_.ready()) writing_.apply(frame.data(), frame.size());
  out_ += frame;
}

bool Link::flush() {
  while (!out_.empty()) {
    const ssize_t sent = ::send(socket_, out_.data(), out_.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    if (sent < 0 && errno == EINTR) continue;
    if (sent < 0) return errno == EAGAIN && out_.size() <= MostWaiting;
    out_.erase(0, static_cast<std::size_t>(sent));
  }
  return true;
}

}  // namespace practice
