/*
 * Sends one flip request in each run, then waits for the interval that the tab has set. The menu
 * asks for the count and the interval; the count becomes left_, which falls with each request.
 */
#include "auto/modes/AutoLatHinh.h"

#include <algorithm>
#include <utility>

#include "auto/ClientAutoFlow.h"
#include "auto/Handle.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "requests/Service.h"
#include "ui/GameCanvas.h"

namespace {
constexpr int shortestInterval = 50;
struct State {
  int interval = 100;  // ms between two cards
};

// ---- The menu
void AskCount() {
  GameCanvas::askNumber("Nhập số phiếu cần lật", {1, INT32_MAX}, [](int count) {
    AutoLatHinh::Start(count);
    Handle::Notify(text("Auto Lật ", count, " Phiếu"));
  });
}
void AskInterval() {
  GameCanvas::askNumber("Tốc Độ Lật Hình (ms)", {0, INT32_MAX}, [](int ms) {
    // The prompt accepts 0, but 50 ms is the least: 10 becomes 50, and 200 stays.
    const int interval = tab<State>().interval = std::max(ms, shortestInterval);
    Handle::Notify(text("Tốc độ lật hình: ", interval, "ms"));
  });
}
}  // namespace

void AutoLatHinh::OpenMenu() { GameCanvas::showMenu({{"Lật Hình", AskCount}, {"Set Time Lật", AskInterval}}); }

void AutoLatHinh::Start(int count) {
  if (count > 0) Handle::StartAuto(make<AutoLatHinh>(count));
}

void AutoLatHinh::OnRefused(const std::string& why) {
  // A refusal that arrives while another mode runs must not end that mode.
  if (Handle::GetRunning<AutoLatHinh>()) Handle::Finish(why);
}

std::string AutoLatHinh::ToString() const { return text("Auto lat hinh: ", left_); }

void AutoLatHinh::Run() {
  // Ends when the tickets go from some to none. With none from the start, hasTickets_ stays false
  // and the requests go on.
  const bool hadTickets = std::exchange(hasTickets_, GameScr::getFlipsLeft() > 0);
  if (hadTickets && !hasTickets_) return Handle::Finish("Hết phiếu lật hình");
  Service::GetCurrent()->sendLatHinh(0);
  ClientAutoFlow::Delay(tab<State>().interval);
  if (--left_ == 0) Handle::Finish("Đã lật xong");
}
