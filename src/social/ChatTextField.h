#pragma once
// The chat line at the bottom of the game screen, one for each TAB. What the player writes goes to its target.
#include <deque>
#include <string>

#include "tabs/tab.h"
#include "ui/Command.h"

class TField;
class mGraphics;

class IChatable : public Object {
 public:
  virtual void onChatSubmit(const std::string& text, const std::string& receiver) = 0;
  virtual void onChatCancel() {}  // the line was left
};

class ChatTextField : public Object, public Actor {
 public:
  ChatTextField();
  static Ref<ChatTextField> instance() { return tab<State>().line; }

  bool isShown = false;
  const Ref<TField> field;
  const Ref<Command> okCommand, rightCommand;  // on the command bar while it is shown

  // None opens it under a dialog. The receiver is a channel's title or a player's name.
  void startChat(const Ref<IChatable>& target, const std::string& receiver);

  void keyPressed(int code);
  void send();      // closes it; the text goes at once, or a second after the one before
  void sendNext();  // what had to wait, when its time has come
  void deleteLastChar();
  void cancel();  // closes it and tells the target
  void close();
  void update();
  void paint(mGraphics& g);

 private:
  struct State {
    Ref<ChatTextField> line = make<ChatTextField>();
  };
  void layout();

  struct Line {
    Ref<IChatable> target;
    std::string receiver, text;
  };
  std::deque<Line> unsent_;
  Ref<IChatable> target_;
  std::string receiver_;
  std::int64_t lastSendTime_;
};
