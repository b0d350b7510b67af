#pragma once
// A dialog with a text and up to three buttons: a notice, a question, or "please wait". Open it with a function of
// GameCanvas such as startOKDlg(), startYesNoDlg() or startWaitDlg(). GameCanvas::getMsgDlg returns the newest one.
#include <cstdint>
#include <functional>
#include <string>

#include "base/array.h"
#include "base/environment.h"
#include "ui/Dialog.h"

enum class Asker { Player, Server, Others };  // who has caused a question; Others: another player

class MsgDlg : public Dialog {
 public:
  Array<std::string> lines;
  bool isWait = false;           // "please wait", with the loading icon
  std::function<bool()> isOver;  // closes the box once it returns true; only checked in the game
  int closeCountdown = 0;        // updates until the box closes by itself; 0: it stays open
  int boxHeight = 80;
  int margin = 60;
  Asker asker = Asker::Player;
  std::int64_t shownSince = steadyMs();  // when the box was opened, or came to the top again

  void setInfo(const std::string& text, Ref<Command> left, Ref<Command> center, Ref<Command> right);
  std::string getText() const;  // all lines joined
  void closeAfterTimeout();
  int top() const;
  void paint(mGraphics& g) override;
  void update() override;
  void show() override;

 private:
  void setText(const std::string& text);
};
