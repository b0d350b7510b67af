#pragma once
// A text with up to three buttons: a notice, a question, or the "please wait" box. The canvas's starters (startOKDlg,
// startYesNoDlg, startWaitDlg ...) make them; GameCanvas::getMsgDlg is the newest.
#include <cstdint>
#include <string>

#include "base/array.h"
#include "base/environment.h"
#include "ui/Dialog.h"

enum class Asker { Player, Server, Others };  // whose doing a question is
// What a "please wait" is for. What costs is ended by its own answer, Owners by who has opened it, Other by any.
enum class Awaited { Other, Purchase, Sale, Cards, Arrival, Party, Owners };

class MsgDlg : public Dialog {
 public:
  Array<std::string> lines;
  bool isWait = false;  // for an answer; shows the loading icon
  Awaited awaited = Awaited::Other;
  int closeCountdown = 0;  // updates until it closes by itself; 0 off
  int boxHeight = 80;
  int margin = 60;
  Asker asker = Asker::Player;
  std::int64_t since = steadyMs();

  void setInfo(const std::string& text, Ref<Command> left, Ref<Command> center, Ref<Command> right);
  void closeByItself();
  void paint(mGraphics& g) override;
  void update() override;
  void show() override;

 private:
  void setText(const std::string& text);
};
