#pragma once
// The session of an account with its server. It connects, sends requests, and passes received messages to the handler.
// Each account has one session for the whole run. Main thread; sendMessage() may be called from any thread.
//
// Each attempt to connect is a new Connection with its own socket, key and threads. The session reads only the newest
// Connection; messages that an older one still receives are dropped.
#include <cstdint>
#include <memory>
#include <string>

#include "base/array.h"
#include "net/Connection.h"

class IMessageHandler;

class Session_ME : public Object {
 public:
  explicit Session_ME(int tab);
  ~Session_ME() override;

  static Ref<Session_ME> Get(int tab);  // the session of the first account if tab isn't 0-5
  static Ref<Session_ME> GetCurrent();
  static Ref<Session_ME> getAt(int tab);  // empty outside 0-5
  static bool isCurrentConnected();
  static std::string getCurrentTrafficText();  // all sent and received data: "12.3Kb", or "" if none was received
  // Call every tick. Handles at most 32 received messages of each account, and fewer if they take longer than 3 ms.
  static void pumpAll();

  bool isConnected() const;
  bool isConnecting() const;
  bool isKeyReady() const;  // the key has been received, so requests can be sent
  bool isSending() const { return isKeyReady() && !outbox_->isAllWritten(); }
  void setHandler(Ref<IMessageHandler> handler);
  // Connects to a server. A connection to another server is closed first. Does nothing if the session is already
  // connected or connecting to this server.
  void connect(const std::string& host, int port);
  // Reconnects to the last server, even if the player has chosen another one since.
  void reconnectToLast();
  void sendMessage(Ref<Message> message);  // queued until the key has been received, also without a connection
  // Closes the connection on purpose and removes the queued requests. The handler isn't told.
  void close();
  void dropConnection();  // like close(), but runs no events and doesn't change wasConnectionLost()
  // Makes an open connection count as lost, for example because the server has stopped replying. The account can then
  // reconnect.
  void markConnectionLost() { isMarkedLost_ = true; }
  // True after a lost connection, until close(). The state of the account is then kept for the next login.
  bool wasConnectionLost() const { return wasConnectionLost_; }
  std::int64_t getReceivedBytes() const { return outbox_->receivedBytes; }
  void shutdown();  // at quit: closes the session and ignores later calls of connect()

 private:
  void pump();
  void deliver(const Connection::Item& item);

  const int tab_;
  std::shared_ptr<Connection> connection_;
  std::shared_ptr<Outbox> outbox_;
  Ref<IMessageHandler> handler_;
  std::string host_;
  int port_ = 0;
  int serverLogin_ = 0;  // belongs to host_ and port_; reconnectToLast() restores it
  bool disposed_ = false, isMarkedLost_ = false, wasConnectionLost_ = false;
};
