#pragma once
// The chat line at the bottom of the game screen, one for each account.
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
  const Ref<Command> okCommand, rightCommand;  // on the command bar while the chat line is open

  bool isShown() const { return isOpen_; }

  void startChat(const Ref<ChatTab>& to);  // opens the line, unless a dialog is open

  // Closes the line and sends its text, or runs it if it is a chat command. If the server is about to ask something,
  // the line stays open with its text instead.
  void send();
  void deleteLastChar();  // if the line is empty, closes it
  void close();
  void closeAndKeepDraft();  // closes the line; the text becomes a draft in the messages window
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
