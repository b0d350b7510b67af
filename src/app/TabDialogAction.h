#pragma once
// A dialog's answer acts only where the question was asked: in its TAB while that is on screen, with the same session
// and character. Otherwise the answer is ignored.
#include "ui/Command.h"

class Char;
class ClientContext;
class Session_ME;

class TabDialogAction : public Object, public IActionListener {
 public:
  explicit TabDialogAction(Ref<Command> command);
  static Ref<Command> wrap(const Ref<Command>& command);  // null for null
  void perform(int action, const Value& param) override;

 private:
  ClientContext& context_;
  const Ref<Session_ME> session_;
  const Ref<Char> ownChar_;
  const Ref<Command> command_;
};
