#pragma once
// The chat line at the bottom of the game screen, one for each TAB.
#include "app/tab.h"
#include "ui/Command.h"

class ChatTextField : public Object {
 public:
  bool isShown = false;
  Ref<Command> okCommand, rightCommand;  // on the command bar while it is shown

  static Ref<ChatTextField> instance() { return tab<State>().line; }

 private:
  struct State {
    Ref<ChatTextField> line = make<ChatTextField>();
  };
};
