#pragma once
// A game server for tests, on a free port of this machine. The test itself reads the client's requests and sends the
// messages.
//
//   Peer peer;
//   session->connect("127.0.0.1", peer.port());
//   auto link = peer.accept();                                      // also sends the key
//   link.send(Cmd::ZoneList, [](myWriter& w) { w.writeByte(2); });  // a message with this body
//   auto request = link.nextRequest();                              // the client's next request
//   EXPECT_TRUE(request.is(Cmd::ChangeZone));
//   EXPECT_EQ(request.reader().readByte(), 3);
//   link.next(Cmd::UseItem);                                        // skips requests until one has this command
//
// There is no server thread: accept() and nextRequest() wait up to two seconds for the client, then they throw.
// accept() returns the connections in the order in which the client has opened them.
#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <optional>
#include <span>
#include <stdexcept>
#include <utility>
#include <vector>

#include "platform/myWriter.h"
#include "port/fake/machine.h"
#include "requests/commands.h"

// The first byte of a command, given as a number or by name. A command with a second byte can't be given by name.
struct FirstByte {
  int v;
  constexpr FirstByte(int number) : v(number) {}
  constexpr FirstByte(Cmd c) : v(isInFamily(c) ? throw std::invalid_argument("it has a second byte") : int(c)) {}
  constexpr operator int() const { return v; }
};

class Peer {
 public:
  using Key = std::vector<std::uint8_t>;
  using WriteBody = std::function<void(myWriter&)>;

  struct Request {
    int command = 0;
    Bytes body;
    myReader reader() const { return myReader(body); }
    bool is(Cmd c) const {
      return command == firstByte(c) && (!isInFamily(c) || (!body.empty() && body[0] == secondByte(c)));
    }
  };

  class Link {
   public:
    explicit Link(int fd) : fd_(fd) {}
    Link(Link&& o) noexcept : fd_(std::exchange(o.fd_, -1)), key_(std::move(o.key_)), in_(o.in_), out_(o.out_) {}
    Link& operator=(Link&& o) noexcept {
      std::swap(fd_, o.fd_);
      std::swap(key_, o.key_);
      std::swap(in_, o.in_);
      std::swap(out_, o.out_);
      return *this;
    }
    ~Link() { cut(); }

    void send(int command, const WriteBody& writeBody = {}) {
      myWriter body;
      if (writeBody) writeBody(body);
      myWriter frame;
      const bool isLong = body.size() > 65535;
      if (isLong) frame.writeByte(-32);
      frame.writeByte(command);
      isLong ? frame.writeInt(body.size()) : frame.writeShort(body.size());
      frame.writeBytes(body.toByteArray());
      sendFrame(frame.toByteArray());
    }
    void send(Cmd c, const WriteBody& writeBody = {}) {
      send(firstByte(c), [&](myWriter& w) {
        if (isInFamily(c)) w.writeByte(secondByte(c));
        if (writeBody) writeBody(w);
      });
    }
    // Encrypts these bytes and sends them without a check, so that a test can send damaged frames.
    void sendFrame(const Bytes& frame) {
      std::vector<std::uint8_t> bytes(frame.begin(), frame.end());
      apply(bytes, out_);
      sendRaw(bytes);
    }
    void sendRaw(std::span<const std::uint8_t> bytes) {
      while (!bytes.empty()) {
        const auto n = ::send(fd_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (n <= 0) throw std::runtime_error("the client is gone");
        bytes = bytes.subspan(std::size_t(n));
      }
    }
    // Sends a new key. Both directions use it from their next frame on.
    void sendKey(const Key& key) {
      send(-27, [&](myWriter& w) {
        w.writeByte(std::int64_t(key.size()));
        for (auto b : key) w.writeByte(b);
      });
      key_.clear();
      std::uint8_t sum = 0;
      for (auto b : key) key_.push_back(sum ^= b);
      in_ = out_ = 0;
    }

    Request nextRequest(int limitMs = 2000) {
      const auto head = readBytes(3, limitMs);
      const auto body = readBytes(head[1] << 8 | head[2], limitMs);
      return {std::int8_t(head[0]), Bytes(body.begin(), body.end())};
    }
    // The next request with this command and, if given, with this first byte in its body. Skips all requests before it.
    Request next(int command, std::optional<int> first = {}) {
      for (;;)
        if (auto r = nextRequest(); r.command == command && (!first || r.reader().readByte() == *first)) return r;
    }
    Request next(Cmd c) {
      for (;;)
        if (auto r = nextRequest(); r.is(c)) return r;
    }
    std::vector<std::uint8_t> readBytes(int count, int limitMs = 2000) {
      auto bytes = readRaw(count, limitMs);
      apply(bytes, in_);
      return bytes;
    }
    std::vector<std::uint8_t> readRaw(int count, int limitMs = 2000) {
      std::vector<std::uint8_t> bytes(std::size_t(count), 0);
      for (std::size_t have = 0; have < bytes.size();) {
        wait(fd_, limitMs);
        const auto n = ::recv(fd_, bytes.data() + have, bytes.size() - have, 0);
        if (n <= 0) throw std::runtime_error("the client has closed");
        have += std::size_t(n);
      }
      return bytes;
    }
    // Waits for the client to close the connection; ignores what it still sends.
    bool isClosed(int limitMs = 2000) {
      char rest[1024];
      pollfd p{fd_, POLLIN, 0};
      while (::poll(&p, 1, limitMs) > 0)
        if (::recv(fd_, rest, sizeof rest, 0) <= 0) return true;
      return false;
    }
    // True if there is no unread request and the client hasn't closed the connection.
    bool isSilent() const {
      FakeMachine::settle();
      pollfd p{fd_, POLLIN, 0};
      return ::poll(&p, 1, 0) == 0;
    }
    void cut() {
      if (fd_ >= 0) ::close(fd_);
      fd_ = -1;
    }

   private:
    void apply(std::span<std::uint8_t> bytes, std::size_t& at) const {
      if (key_.empty()) return;
      for (auto& b : bytes) b ^= key_[at++ % key_.size()];
    }
    int fd_;
    Key key_;
    std::size_t in_ = 0, out_ = 0;
  };

  Peer() : fd_(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in here{};
    here.sin_family = AF_INET;
    here.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof here;
    if (::bind(fd_, reinterpret_cast<sockaddr*>(&here), size) < 0 || ::listen(fd_, 64) < 0 ||
        ::getsockname(fd_, reinterpret_cast<sockaddr*>(&here), &size) < 0)
      throw std::runtime_error("no free port");
    port_ = ntohs(here.sin_port);
  }
  Peer(const Peer&) = delete;
  Peer& operator=(const Peer&) = delete;
  ~Peer() { ::close(fd_); }

  int port() const { return port_; }

  bool hasNewConnection() const {  // true if a client has connected and waits for accept()
    pollfd p{fd_, POLLIN, 0};
    return ::poll(&p, 1, 0) > 0;
  }
  Link accept(const Key& key = {0x21, 0x07, 0x5c, 0x90, 0x33}) {
    auto link = acceptWithoutKey();
    if (link.readRaw(3) != std::vector<std::uint8_t>{0xE5, 0, 0}) throw std::runtime_error("no handshake");
    link.sendKey(key);
    return link;
  }
  Link acceptWithoutKey(int limitMs = 2000) {  // accepts the connection but sends no key
    wait(fd_, limitMs);
    const int fd = ::accept4(fd_, nullptr, nullptr, SOCK_CLOEXEC);
    const int on = 1;
    ::setsockopt(fd, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    return Link(fd);
  }

 private:
  static void wait(int fd, int limitMs) {
    pollfd p{fd, POLLIN, 0};
    if (::poll(&p, 1, limitMs) <= 0) throw std::runtime_error("nothing came from the client");
  }
  int fd_;
  int port_ = 0;
};
