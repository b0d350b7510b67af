/*
 * Plays the client's side of the protocol against a PracticeServer in the same thread. Client
 * frames and enciphers what it sends, and its read() lets the server work, deciphers what came and
 * sorts it into an inbox that await() searches. exchangeKeys() has to come before send(), which
 * logIn() and play() take care of. Because reading polls the server, a test needs no second
 * thread, and waiting for a message does not move the clock. tableEntry() unpacks the map message
 * that play() returns.
 */
#pragma once
// For tests of the practice server: clients that talk to it over its socket. Each test has its own server, whose clock
// moves only in Server::pass().
#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>
#include <array>

#include <algorithm>
#include <deque>
#include <functional>

#include "../server/practice_server.h"
#include "../server/wire.h"
#include "game_server.h"

namespace practice_client {
using game_server::content;
using practice::Out;
using practice::Reader;

struct Message {
  Cmd command = {};
  std::string body;  // the bytes after the command
};
constexpr Cmd keyExchange{-27};  // not in the list of commands, because connections handle it themselves

// A save file that is deleted after the test. Its name has the process id, because other tests may run at the same
// time.
struct TemporarySave {
  const std::string name = testing::TempDir() + "practice-" + std::to_string(::getpid());
  TemporarySave() { remove(); }
  ~TemporarySave() { remove(); }
  operator const std::string&() const { return name; }

 private:
  void remove() const {
    for (const char* end : {"", ".new", ".damaged"}) ::unlink((name + end).c_str());
  }
};

class Server {
 public:
  std::int64_t time = 1000;
  std::string save;
  practice::PracticeServer server;

  // options() reads save and its clock refers to this object, so time and save must stay declared
  // before server.
  explicit Server(const std::string& saveFile = "") : save(saveFile), server(options()) {}

  void pass(int milliseconds) {
    // Moves in steps of 100 and polls after each one, so the server sees the times between. A part
    // of a step counts as a whole one: pass(250) adds 300.
    for (int i = 0; i < milliseconds; i += 100) time += 100, server.poll(0);
  }

 private:
  practice::PracticeServer::Options options() {
    practice::PracticeServer::Options o;
    o.data = "server/data";
    o.clock = [this] { return time; };
    o.save = save;
    return o;
  }
};

class Client {
 public:
  explicit Client(Server& server) : server_(server), socket_(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(server.server.port()));
    EXPECT_EQ(::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
  }
  ~Client() { close(); }

  void close() {
    if (socket_ >= 0) ::close(socket_);
    socket_ = -1;
  }

  void sendRaw(const std::string& bytes) {
    ASSERT_EQ(::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL), ssize_t(bytes.size()));
  }

  void send(const Out& message) {
    // The head is the command and the length of the body in two bytes, high byte first: 300 bytes
    // give 1 and 44. A body must therefore stay below 65536 bytes.
    std::string frame{static_cast<char>(message.command()), static_cast<char>(message.body().size() >> 8),
                      static_cast<char>(message.body().size())};
    frame += message.body();
    // Enciphers head and body in one go, in the order of sending, since the key stream moves on
    // with the bytes.
    out_.apply(frame.data(), frame.size());
    sendRaw(frame);
  }

  void exchangeKeys() {
    // The byte E5 is -27, the command keyExchange, with a length of zero. The explicit size 3
    // keeps the zero bytes in the string.
    sendRaw(std::string("\xE5\0\0", 3));
    std::string key = await(keyExchange).body.substr(1);
    // Each byte arrives XORed with the one before it, and the loop uses the byte already restored:
    // 5, 3, 6 becomes 5, 6, 0. The first byte of the body is left out of the key.
    for (std::size_t i = 1; i < key.size(); ++i) key[i] = static_cast<char>(key[i] ^ key[i - 1]);
    in_.set(key);
    out_.set(key);
  }

  // Waits for a message with this command. All others stay and can be awaited later.
  Message await(Cmd command) {
    return await([=](const Message& m) { return m.command == command; });
  }

  Message await(const std::function<bool(const Message&)>& wanted) {
    for (int tries = 0; tries < 200; ++tries) {
      // Looks in the inbox before reading, so a message that came during an earlier wait is found,
      // the oldest match first.
      const auto m = std::find_if(inbox_.begin(), inbox_.end(), wanted);
      if (m != inbox_.end()) {
        Message found = *m;
        inbox_.erase(m);
        return found;
      }
      read();
    }
    throw std::runtime_error("the message did not come");
  }

  bool isOpen() {
    // Reads several times, because the end of the connection shows only after the data before it
    // has been received. Messages that come meanwhile stay in the inbox.
    for (int tries = 0; tries < 20 && open_; ++tries) read();
    return open_;
  }

  void clearInbox() { inbox_.clear(); }

  void say(const std::string& text) { send(Out(Cmd::MapChat).text(text).flag(false)); }

  void sendLogin(const std::string& account, const std::string& password) {
    send(Out(Cmd::Login).text(account).text(password).text("2.5.1").text("").text("").text("000000000000").u8(0));
  }
  void logIn(const std::string& account) {
    exchangeKeys();
    sendLogin(account, "secret");
    await(Cmd::Versions);
    send(Out(Cmd::DataReady));
  }

  // Enters the game with a new character. Returns the message of the first map.
  Message play(const std::string& name) {
    logIn("account of " + name);
    // A new account has no characters, which the server tells with a single zero byte.
    EXPECT_EQ(await(Cmd::SelectCharacter).body, std::string(1, '\0'));
    send(Out(Cmd::CreateCharacter).text(name).u8(1).u8(24));
    await(Cmd::SelectCharacter);
    send(Out(Cmd::SelectCharacter).text(name));
    id = Reader(await(Cmd::OwnCharacter).body).s32();
    return await(Cmd::MapEntry);
  }

  int id = 0;

 private:
  void read() {
    server_.server.poll(1);
    char buffer[65536];
    const ssize_t got = ::recv(socket_, buffer, sizeof buffer, MSG_DONTWAIT);
    if (got == 0) open_ = false;
    if (got <= 0) return;
    // Deciphers bytes once, on arrival, so an incomplete frame waiting in bytes_ is already plain.
    // Until exchangeKeys() sets the key, they are taken as they are.
    if (in_.ready()) in_.apply(buffer, static_cast<std::size_t>(got));
    bytes_.append(buffer, static_cast<std::size_t>(got));
    for (;;) {
      // A long frame starts with E0, then has the command and a length of four bytes, which makes
      // a head of 6 instead of 3.
      const bool isLong = !bytes_.empty() && bytes_[0] == '\xE0';
      const std::size_t head = isLong ? 6 : 3;
      if (bytes_.size() < head) return;
      Reader in(bytes_);
      if (isLong) in.u8();
      const int firstByte = in.s8();
      const std::size_t length = static_cast<std::size_t>(isLong ? in.s32() : in.u16());
      if (bytes_.size() < head + length) return;
      Reader body(std::string_view(bytes_).substr(head, length));
      const Cmd command = practice::commandOf(firstByte, body);
      // Takes what is left after commandOf(), which gets the same Reader.
      inbox_.push_back({command, body.bytes(int(body.left()))});
      bytes_.erase(0, head + length);
    }
  }

  Server& server_;
  int socket_;
  bool open_ = true;
  practice::KeyStream in_, out_;
  std::string bytes_;
  std::deque<Message> inbox_;
};

struct Entry {  // the parts of a MapEntry message that tests use
  int map, x, y;
  struct Mob {
    int kind, hp, x, y;
  };
  std::vector<std::array<int, 4>> doors;
  std::vector<Mob> mobs;
};

// Fields have to be read in the order of the message, so those that tests don't need are read and
// dropped. The check at the end notices when the layout no longer fits.
inline Entry tableEntry(const Message& message) {
  Reader in(message.body);
  Entry e{in.u8(), 0, 0, {}, {}};
  in.s8(), in.s8(), in.s8(), in.text(), in.s8();
  e.x = in.s16();
  e.y = in.s16();
  for (int left = in.s8(); left > 0; --left) e.doors.push_back({in.s16(), in.s16(), in.s16(), in.s16()});
  for (int left = in.s8(); left > 0; --left) {
    for (int flag = 0; flag < 5; ++flag) in.flag();
    Entry::Mob mob{in.s16(), 0, 0, 0};
    in.s8();
    mob.hp = in.s32();
    in.u8(), in.s32();
    mob.x = in.s16();
    mob.y = in.s16();
    in.s8(), in.s8(), in.flag();
    e.mobs.push_back(mob);
  }
  in.s8();
  for (int left = in.s8(); left > 0; --left) in.s8(), in.s16(), in.s16(), in.s8();
  for (int left = in.s8(); left > 0; --left) in.s16(), in.s16(), in.s16(), in.s16();
  in.text(), in.u8();
  EXPECT_EQ(in.left(), 0u);
  return e;
}
}  // namespace practice_client
