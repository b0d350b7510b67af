#pragma once
// Receives the messages and the fate of one TAB's connection. Called on the main thread inside that TAB.
#include "base/ref.h"

class Message;

class IMessageHandler : public Object {
 public:
  virtual void onMessage(Ref<Message> message) = 0;
  virtual void onConnectionFail() = 0;  // never came up, or died within half a second
  virtual void onDisconnected() = 0;
  virtual void onConnectOK() = 0;
};
