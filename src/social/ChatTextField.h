#pragma once
// The chat line at the bottom of the game screen, one for each TAB.
#include "tabs/tab.h"
#include "ui/Command.h"

class ChatTab;
class TField;
class mGraphics;

class ChatTextField : public Object, public Actor {
 public:
  ChatTextField();
  static Ref<ChatTextField> instance() { return tab<State>().line; }

  const Ref<TField> field;
  const Ref<Command> okCommand, rightCommand;  // on the command bar while it is shown

  bool isShown() const { return isOpen_; }

  void startChat(const Ref<ChatTab>& to);  // not under a dialog

  void send();  // and close it
  void deleteLastChar();
  void close();
  void putAside();  // and keep what is written among the messages
  void update();
  void paint(mGraphics& g);

 private:
  struct State {
    Ref<ChatTextField> line = make<ChatTextField>();
  };
  void layout();
  Ref<ChatTab> to_;
  bool isOpen_ = false;
};
