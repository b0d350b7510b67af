#pragma once
// A text with up to three buttons; also the "please wait" box. Each TAB has one (GameCanvas::getMsgDlg), and the
// canvas's starters (startOKDlg, startYesNoDlg, startWaitDlg ...) fill it.
#include <string>

#include "base/array.h"
#include "ui/Dialog.h"

class MsgDlg : public Dialog {
 public:
  Array<std::string> lines;
  bool isWait = false;     // shows the loading icon
  int closeCountdown = 0;  // updates until it closes by itself; 0 off
  int boxHeight = 80;
  int margin = 60;
  bool isFullScreen = false;  // black, hides the screen behind it

  void setInfo(const std::string& text, Ref<Command> left, Ref<Command> center, Ref<Command> right);
  void setInfoFullScreen(const std::string& text, Ref<Command> left, Ref<Command> center, Ref<Command> right,
                         bool fullScreen);
  void showWait();
  void paint(mGraphics& g) override;
  void update() override;
  void show() override;

 private:
  void setText(const std::string& text);
};
