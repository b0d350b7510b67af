#pragma once
// Gets the messages that an account receives, and is told when its connection opens, fails or is lost. Called on the
// main thread, for that account.
#include "base/ref.h"

class Message;

class IMessageHandler : public Object {
 public:
  virtual void onMessage(Ref<Message> message) = 0;
  virtual void onConnectionFail() = 0;  // couldn't connect, got no key, or lost the connection at once
  virtual void onDisconnected() = 0;
  virtual void onConnectOK() = 0;
};
