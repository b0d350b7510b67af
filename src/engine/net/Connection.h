#pragma once
// A connection to a game server, with its socket, its key and its two threads. Each attempt to connect is a new
// Connection. take() returns one piece of news at a time: first that the server was reached or not, then each received
// message, at last that the connection is lost. After stop() nothing is added. The threads keep the Connection alive
// until they have ended.
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "net/Message.h"
#include "port/port.h"

// The requests of one account that wait to be sent, and the number of bytes that the account has sent and received. All
// connections of the account use the same Outbox, one after the other. Any thread.
class Outbox {
 public:
  void add(Ref<Message> message);
  void clear();
  // Removes the next request and returns it. Waits until there is one and isOpen() is true; returns null after a stop.
  // Call wake() when the result of isOpen() has changed.
  Ref<Message> take(const std::stop_token& stop, const std::function<bool()>& isOpen);
  void wake();
  bool isAllWritten();
  std::string getTrafficText() const;

  std::atomic<std::int64_t> sentBytes{0}, receivedBytes{0};

 private:
  std::mutex lock_;
  std::condition_variable changed_;
  std::deque<Ref<Message>> waiting_;
  bool isWriting_ = false;  // the request that take() returned last is still being written
};

class Connection : public std::enable_shared_from_this<Connection> {
 public:
  // ShortLived: lost within half a second. Lost: lost later, or because a request couldn't be sent.
  enum class News { Message, Connected, NotReached, ShortLived, Lost };
  struct Item {
    News news;
    Ref<Message> message;
    std::size_t size() const { return message ? std::size_t(message->reader().available()) : 0; }
  };

  Connection(int tab, std::string host, int port, std::shared_ptr<Outbox> outbox);
  void start();
  void stop();  // returns at once
  std::optional<Item> take();

  bool isConnecting() const { return phase_ == Phase::Connecting; }
  bool isConnected() const { return phase_ == Phase::Up; }
  bool isKeyReady() const { return isConnected() && isKeyReady_; }
  bool isWithoutKey() const;  // connected for 20 seconds, but the server hasn't sent its key

  static bool waitForThreads(int limitMs);  // the threads of all connections; false if some still run

 private:
  enum class Phase { Connecting, Up, Ended };
  struct KeyStream {
    std::vector<std::uint8_t> key;
    std::size_t position = 0;
    void apply(std::span<std::uint8_t> bytes);
  };

  void run();
  std::unique_ptr<port::Socket> openSocket();
  void receive();
  Ref<Message> readMessage();
  int readNumber(int bytes);
  void readBytes(std::span<std::uint8_t> bytes);
  void readKey(myReader& body);
  void sendRequests(std::stop_token end);
  void writeFrame(Message& m);
  void write(const std::vector<std::uint8_t>& frame);
  void addNews(News news, Ref<Message> message = {});
  void logLostConnection(const std::exception& e) const;

  const int tab_;
  const std::string host_;
  const int port_;
  const std::shared_ptr<Outbox> outbox_;
  std::stop_source stop_;
  std::atomic<Phase> phase_{Phase::Connecting};
  std::atomic<bool> isKeyReady_{false};
  std::atomic<bool> isSendFailed_{false};
  std::atomic<std::int64_t> connectedMs_{0};

  std::mutex socketLock_;  // stop() may be called while the reader thread sets socket_
  std::unique_ptr<port::Socket> socket_;
  std::mutex writeLock_;
  KeyStream writeKey_;
  std::mutex inboxLock_;
  std::condition_variable_any hasRoom_;
  std::deque<Item> inbox_;
  std::size_t unreadBytes_ = 0;

  // The fields from here on are used by the reader thread only.
  KeyStream readKey_;
  std::vector<std::uint8_t> buffer_ = std::vector<std::uint8_t>(65536);
  std::size_t bufferAt_ = 0, bufferEnd_ = 0;
  std::int64_t lastReceiveMs_ = 0;
  int lastCommand_ = 0;
};
