#pragma once
// The client end of a TAB's connection: connect, key exchange, frames, the pump into the TAB's handler. One for each
// TAB, for the whole run. Main thread, but any thread may send and ask whether it is connected.
//
// Every connect attempt is a Connection of its own with its own socket, key and threads. The session listens only to
// the latest one: whatever an older one still has to say is dropped with it.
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

  static Ref<Session_ME> Get(int tab);  // TAB 0's for a number outside 0-5
  static Ref<Session_ME> GetCurrent();
  static Ref<Session_ME> getAt(int tab);  // empty outside 0-5
  static bool isCurrentConnected();
  static std::string getCurrentTrafficText();  // "12.3Kb", both directions
  static void pumpAll();                       // every fixed tick: events, up to 32 messages or 3 ms each

  bool isConnected() const;
  bool isConnecting() const;
  bool isKeyReady() const;  // requests leave from here on
  bool isSending() const { return isKeyReady() && !outbox_->isAllWritten(); }
  void setHandler(Ref<IMessageHandler> handler);
  void connect(const std::string& host, int port);  // nothing while that one is connecting or connected
  void connectAgain();                              // to the server of the last link, whatever has been chosen since
  void sendMessage(Ref<Message> message);           // waits for the key, also over a connect
  void close();                                     // ends the connection and everything still queued; reports nothing
  void dropConnection();                            // the same for the connection alone
  void endSilentLink() { isSilent_ = true; }       // the server is gone though the link stands: a lost one from here on
  bool isLinkLost() const { return isLinkLost_; }  // not closed: what the game had begun goes on after the next login
  std::int64_t getReceivedBytes() const { return outbox_->receivedBytes; }
  void shutdown();  // at quit, for good

 private:
  void pump();
  void deliver(const Connection::Item& item);

  const int tab_;
  std::shared_ptr<Connection> connection_;
  std::shared_ptr<Outbox> outbox_;
  Ref<IMessageHandler> handler_;
  std::string host_;
  int port_ = 0;
  int serverLogin_ = 0;  // of the chosen server, put back before a reconnect
  bool disposed_ = false, isSilent_ = false, isLinkLost_ = false;
};
