#include "game/settings/questions.h"

#include "app/GameCanvas.h"
#include "auto/Handle.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"

void ask(Question question) {
  const auto dialog = GameCanvas::getInputDlg();
  const auto take = [takeTyped = question.take, saved = question.saved] {
    const auto refusal = takeTyped(trim(GameCanvas::getInputDlg()->field->text));
    if (!refusal.empty()) return InfoMe::showSystemMessage(refusal);
    GameCanvas::endDialog();
    Handle::SaveSettings();
    if (saved) saved();
  };
  dialog->setInfo(question.prompt, make<Command>(question.caption, take), question.inputType);
  dialog->field->maxLength = question.length;
  dialog->field->setText(question.now);
}

TakeAnswer within(Range range, std::function<void(int)> take) {
  return [=](const std::string& typed) -> std::string {
    const auto value = number(typed);
    if (!value && !range.noNumber.empty()) return range.noNumber;
    if (!value || *value < range.low || *value > range.high) return range.refusal;
    take(int(*value));
    return "";
  };
}

void askNumber(const std::string& prompt, int now, Range range, std::function<void(int)> take) {
  ask({.prompt = prompt, .now = text(now), .take = within(std::move(range), std::move(take))});
}

void choose(const std::vector<std::string>& answers, std::function<void(int)> take) {
  MyVector<Command> entries;
  for (auto& caption : answers)
    entries.addElement(make<Command>(caption, [take, index = entries.size()] {
      take(index);
      Handle::SaveSettings();
    }));
  GameCanvas::getMenu()->startAt(entries);
}
