#pragma once
// Takes what the server sends to one TAB and hands each command to the feature that listens for it (net/incoming.h).
// One for each TAB, for the whole run. Main thread, inside that TAB.
#include "net/IMessageHandler.h"

class Controller : public IMessageHandler {
 public:
  explicit Controller(int tab) : tab(tab) {}
  static Ref<Controller> Get(int tab);  // TAB 0's for a number outside 0-5
  static Ref<Controller> GetCurrent();

  const int tab;

  void onMessage(Ref<Message> message) override;
  void onConnectionFail() override;
  void onDisconnected() override;
  void onConnectOK() override;
};
