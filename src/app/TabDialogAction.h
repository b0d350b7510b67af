#pragma once
// A dialog's answer acts only where the question was asked: in its TAB while that is on screen, with the same session
// and character. Otherwise the answer is ignored.
#include "ui/Command.h"

class ClientContext;
class Session_ME;
class Char;

class TabDialogAction : public Object, public IActionListener {
 public:
  explicit TabDialogAction(Ref<Command> command);
  static Ref<Command> wrap(const Ref<Command>& command);  // null for null
  void perform(int action, const Value& param) override;

 private:
  int tab_;
  Ref<Session_ME> session_;
  Weak<Char> ownChar_;
  bool hadChar_;
  Ref<Command> command_;
};
