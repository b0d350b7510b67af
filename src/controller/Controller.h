#pragma once
// Receives the messages of one account's connection and calls the function that a feature has registered for each
// command (net/incoming.h). Also handles lost connections. Each account has one Controller, until the program ends. Its
// functions run on the main thread, with its account as the current one.
// The files beside this one handle the messages, a file for each subject. But if a feature keeps the content of a
// message in its own .cpp (a list, a countdown, the rows of a panel), it handles the message there.
#include "net/IMessageHandler.h"

class Controller : public IMessageHandler {
 public:
  explicit Controller(int tab) : tab(tab) {}
  static Ref<Controller> Get(int tab);  // for an invalid number, the one of the first account
  static Ref<Controller> GetCurrent();

  const int tab;

  void onMessage(Ref<Message> message) override;
  void onConnectionFail() override;
  void onDisconnected() override;
  void onConnectOK() override;
};
