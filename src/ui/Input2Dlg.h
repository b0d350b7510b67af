#pragma once
// A dialog with a text and two text fields with labels. GameCanvas::getInput2Dlg returns the one that the current
// account has shown last. Call setLabels(), then setInfo().
#include <string>

#include "base/array.h"
#include "ui/Command.h"
#include "ui/Dialog.h"

class TField;

class Input2Dlg : public Dialog {
 public:
  Input2Dlg();

  Array<std::string> lines;
  Ref<TField> firstField, secondField;
  int selected = 0;  // 0 first field, 1 second
  int lineCount = 0;
  int labelWidth = 0;

  void setLabels(const std::string& first, const std::string& second);
  void setInfo(const std::string& text, Ref<Command> command, int firstType, int secondType);
  void paint(mGraphics& g) override;
  void update() override;
  void show() override;

 private:
  void layout();
  void select(int index);
  const Ref<TField>& selectedField() const { return selected == 0 ? firstField : secondField; }
};
