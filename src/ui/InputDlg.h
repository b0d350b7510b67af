#pragma once
// A dialog with a text and one text field. GameCanvas::getInputDlg returns the one that the current account has shown
// last.
#include <string>

#include "base/array.h"
#include "ui/Dialog.h"

class TField;

class InputDlg : public Dialog {
 public:
  InputDlg();

  Array<std::string> lines;
  Ref<TField> field;

  void setInfo(const std::string& prompt, Ref<Command> command, int inputType);
  void layout();
  void paint(mGraphics& g) override;
  void update() override;
  void show() override;
};
