#include "auto/modes/AutoLatHinh.h"

#include <algorithm>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "base/text.h"
#include "game/panel/actions.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/TField.h"

namespace {
constexpr int shortest = 50, usual = 100;
struct State {
  int interval = usual;
};

// ---- Its menu
enum Action { Open = 110021, AskCount = 11000800, CountTyped, AskInterval, IntervalTyped };

void ask(const std::string& question, int answer) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(question, make<Command>("OK", answer), TField::INPUT_NUMERIC);
  dialog->show();
}

std::optional<std::int64_t> answer() {
  const auto typed = number(trim(GameCanvas::getInputDlg()->field->text));
  GameCanvas::endDialog();
  return typed;
}

const Actions rows{
    {Open,
     [](auto&) {
       GameCanvas::showMenu({make<Command>("Lật Hình", AskCount), make<Command>("Set Time Lật", AskInterval)});
     }},
    {AskCount, [](auto&) { ask("Nhập số phiếu cần lật", CountTyped); }},
    {CountTyped,
     [](auto&) {
       const int count = int(std::clamp<std::int64_t>(answer().value_or(0), 0, INT32_MAX));
       AutoLatHinh::Start(count);
       Handle::Notify(text("Auto Lật ", count, " Phiếu"));
     }},
    {AskInterval, [](auto&) { ask("Tốc Độ Lật Hình (ms)", IntervalTyped); }},
    {IntervalTyped, [](auto&) {
       AutoLatHinh::SetInterval(answer().value_or(usual));
       Handle::Notify(text("Tốc độ lật hình: ", AutoLatHinh::GetInterval(), "ms"));
     }}};
}  // namespace

void AutoLatHinh::Start(int count) {
  if (count > 0) Handle::StartAuto(make<AutoLatHinh>(count));
}

int AutoLatHinh::GetInterval() { return tab<State>().interval; }
void AutoLatHinh::SetInterval(std::int64_t ms) {
  tab<State>().interval = int(std::clamp<std::int64_t>(ms, shortest, INT32_MAX));
}

std::string AutoLatHinh::ToString() const { return text("Auto lat hinh: ", left_); }

void AutoLatHinh::Run() {
  Service::GetCurrent()->sendLatHinh();
  ClientAutoFlow::Delay(GetInterval());
  if (--left_ == 0) Handle::EndAuto();
}
