#pragma once
// A connection to a game server, as the request encoders see it.
#include <string>

#include "base/ref.h"

class IMessageHandler;
class Message;

class ISession : public Object {
 public:
  virtual bool isConnected() const = 0;
  virtual void setHandler(Ref<IMessageHandler> handler) = 0;
  virtual void connect(const std::string& host, int port) = 0;
  virtual void sendMessage(Ref<Message> message) = 0;
  virtual void close() = 0;
};
