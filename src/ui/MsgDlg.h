#pragma once
// A text with up to three buttons: a notice, a question, or the "please wait" box. The canvas's starters (startOKDlg,
// startYesNoDlg, startWaitDlg ...) make them; GameCanvas::getMsgDlg is the newest.
#include <cstdint>
#include <optional>
#include <string>

#include "base/array.h"
#include "base/environment.h"
#include "requests/awaited.h"
#include "ui/Dialog.h"

enum class Asker { Player, Server, Others };  // whose doing a question is

class MsgDlg : public Dialog {
 public:
  Array<std::string> lines;
  bool isWait = false;                   // for an answer; shows the loading icon
  std::optional<awaited::What> awaited;  // closes it; none: who has opened it does
  int closeCountdown = 0;                // updates until it closes by itself; 0 off
  int boxHeight = 80;
  int margin = 60;
  Asker asker = Asker::Player;
  std::int64_t since = steadyMs();  // it was asked, or seen last

  void setInfo(const std::string& text, Ref<Command> left, Ref<Command> center, Ref<Command> right);
  std::string getText() const;  // on one line
  void closeByItself();
  int top() const;
  void paint(mGraphics& g) override;
  void update() override;
  void show() override;

 private:
  void setText(const std::string& text);
};
