/*
 * Puts a question to the player through the input dialog or the menu and hands the reply to a
 * callback. Both ways wrap that callback in an Answer, which the commands carry as their listener
 * and which receives the command's action number. A reply that is taken ends in
 * Handle::SaveSettings.
 */
#include "Functions/Auto/screens/questions.h"

#include "Functions/Auto/Handle.h"
#include "app/GameCanvas.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"

namespace {
// Lives as long as the commands that carry it.
struct Answer : Object, IActionListener {
  explicit Answer(std::function<void(int)> f) : take(std::move(f)) {}
  void perform(int action, const Value&) override { take(action); }
  std::function<void(int)> take;
};

Ref<Command> answer(const std::string& caption, const Ref<Answer>& listener, int action) {
  return make<Command>(caption, listener, action, listener);
}
}  // namespace

void ask(Question question) {
  const auto take = [takeTyped = question.take](int) {
    const auto refusal = takeTyped(trim(GameCanvas::getInputDlg()->field->text));
    // A refusal returns before the dialog is closed and the settings are saved.
    if (!refusal.empty()) return InfoMe::showSystemMessage(refusal);
    GameCanvas::endDialog();
    Handle::SaveSettings();
  };
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(question.prompt, answer(question.caption, make<Answer>(take), 1), question.inputType);
  dialog->field->maxLength = question.length;
  dialog->field->setText(question.now);
}

void askNumber(const std::string& prompt, int now, int lowest, int highest, std::function<void(int)> take) {
  ask({.prompt = prompt, .now = text(now), .take = [=](const std::string& typed) -> std::string {
         const auto value = number(typed);
         // Both limits are allowed, and they are tested before the cast to int.
         if (!value || *value < lowest || *value > highest) return "Giá trị không hợp lệ.";
         take(int(*value));
         return "";
       }});
}

void choose(const std::vector<std::string>& answers, std::function<void(int)> take) {
  const auto listener = make<Answer>([take = std::move(take)](int action) {
    // Actions count from 1: the first entry is made while the list is empty, gets 0 + 1 and comes
    // back as index 0.
    take(action - 1);
    Handle::SaveSettings();
  });
  MyVector<Command> entries;
  for (auto& caption : answers) entries.addElement(answer(caption, listener, entries.size() + 1));
  GameCanvas::getMenu()->startAt(entries);
}
