#pragma once
// The client end of a TAB's connection: connect, key exchange, frames, the pump into the TAB's handler and the
// automatic reconnect. One for each TAB, for the whole run. Main thread, but any thread may send and ask whether it is
// connected.
//
// Every connect attempt is a Connection of its own with its own socket, key and threads. The session listens only to
// the latest one: whatever an older one still has to say is dropped with it.
#include <cstdint>
#include <memory>
#include <string>

#include "base/array.h"
#include "net/Connection.h"

class ClientContext;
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
  static void setCurrentAutoReconnect(bool on);
  static void pumpAll();  // every fixed tick: events, up to 32 messages or 3 ms each, reconnects

  bool isConnected() const;
  bool isConnecting() const;
  bool isKeyReady() const;  // requests leave from here on
  bool isSending() const { return isKeyReady() && !outbox_->isAllWritten(); }
  void setHandler(Ref<IMessageHandler> handler);
  void connect(const std::string& host, int port);  // nothing while that one is connecting or connected
  void sendMessage(Ref<Message> message);           // waits for the key, also over a connect
  void close();                               // ends connection, reconnect and everything still queued; reports nothing
  void dropConnection();                      // the same for the connection alone
  void endSilentLink() { isSilent_ = true; }  // the server is gone though the link stands: a lost one from here on
  std::int64_t getReceivedBytes() const { return outbox_->receivedBytes; }
  void shutdown();  // at quit, for good
  ClientContext* getContext() const;

  void beginAutoReconnect();  // connect, login and character choice again and again until the TAB is back in the game
  bool comeBackNow();         // its player doesn't want to wait; false when it isn't on its way back
  int secondsAway() const;    // until the next attempt
  void awaitLonger();         // the server has said that this step takes a while
  void setAutoReconnect(bool on);
  bool isAutoReconnect() const { return autoReconnect_; }
  void setCharListArrived() { charListArrived_ = true; }

 private:
  void pump();
  void deliver(const Connection::Item& item);
  void keepAutoForReturn();
  void reconnectStep();
  void enter(int phase);
  void connectAgain();
  void logInAgain();
  bool chooseCharacterAgain();

  const int tab_;
  std::shared_ptr<Connection> connection_;
  std::shared_ptr<Outbox> outbox_;
  Ref<IMessageHandler> handler_;
  std::string host_;
  int port_ = 0;
  int serverLogin_ = 0;  // of the chosen server, put back before a reconnect
  bool disposed_ = false, isSilent_ = false;

  bool autoReconnect_ = false;
  int phase_ = 0;  // 0 none, 1 pause, 2 connecting, 3 login sent, 4 character chosen
  std::int64_t phaseDeadline_ = 0, backSince_ = 0;
  int pauseMs_ = 0;  // before the next attempt
  int attempt_ = 0;
  std::string charName_;
  bool charListArrived_ = false;
};
