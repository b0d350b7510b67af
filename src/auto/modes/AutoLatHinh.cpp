#include "auto/modes/AutoLatHinh.h"

#include <algorithm>
#include <utility>

#include "app/GameCanvas.h"
#include "app/questions.h"
#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "base/text.h"
#include "game/character/own_state.h"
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

void ask(const std::string& question, Action typed) {
  const auto dialog = GameCanvas::getInputDlg();
  dialog->setInfo(question, make<Command>("OK", std::move(typed)), TField::INPUT_NUMERIC);
}

std::optional<std::int64_t> answer() {
  const auto typed = number(trim(GameCanvas::getInputDlg()->field->text));
  GameCanvas::endDialog();
  return typed;
}

void CountTyped() {
  const int count = int(std::clamp<std::int64_t>(answer().value_or(0), 0, INT32_MAX));
  AutoLatHinh::Start(count);
  Handle::Notify(text("Auto Lật ", count, " Phiếu"));
}
void IntervalTyped() {
  AutoLatHinh::SetInterval(answer().value_or(usual));
  Handle::Notify(text("Tốc độ lật hình: ", AutoLatHinh::GetInterval(), "ms"));
}
void AskCount() { ask("Nhập số phiếu cần lật", CountTyped); }
void AskInterval() { ask("Tốc Độ Lật Hình (ms)", IntervalTyped); }
}  // namespace

void AutoLatHinh::OpenMenu() { GameCanvas::showMenu({{"Lật Hình", AskCount}, {"Set Time Lật", AskInterval}}); }

void AutoLatHinh::Start(int count) {
  if (count > 0) Handle::StartAuto(make<AutoLatHinh>(count));
}

int AutoLatHinh::GetInterval() { return tab<State>().interval; }
void AutoLatHinh::SetInterval(std::int64_t ms) {
  tab<State>().interval = int(std::clamp<std::int64_t>(ms, shortest, INT32_MAX));
}

void AutoLatHinh::OnRefused(const std::string& why) {
  if (Handle::GetRunning<AutoLatHinh>()) Handle::Finish(why);
}

std::string AutoLatHinh::ToString() const { return text("Auto lat hinh: ", left_); }

void AutoLatHinh::Run() {
  const bool had = std::exchange(hasTickets_, GameScr::getFlipsLeft() > 0);
  if (had && !hasTickets_) return Handle::Finish("Hết phiếu lật hình");
  Service::GetCurrent()->sendLatHinh(0);
  ClientAutoFlow::Delay(GetInterval());
  if (--left_ == 0) Handle::Finish("Đã lật xong");
}
