/*
 * Sends one request per run at an adjustable pace and ends itself after the given count.
 */
#include "Functions/Auto/AutoLatHinh.h"

#include <algorithm>

#include "Functions/Auto/ClientAutoFlow.h"
#include "Functions/Auto/Handle.h"
#include "base/text.h"
#include "net/Service.h"

namespace {
constexpr int shortest = 50;
struct State {
  int interval = 100;
};
}  // namespace

void AutoLatHinh::Start(int count) {
  // Run stops at exactly 0, so a count below 1 must not begin.
  if (count > 0) Handle::StartAuto(make<AutoLatHinh>(count));
}

int AutoLatHinh::GetInterval() { return tab<State>().interval; }
void AutoLatHinh::SetInterval(std::int64_t ms) {
  // Clamped before the cast, so a huge value can't overflow; 10 becomes 50.
  tab<State>().interval = int(std::clamp<std::int64_t>(ms, shortest, INT32_MAX));
}

std::string AutoLatHinh::ToString() const { return text("Auto lat hinh: ", left_); }

void AutoLatHinh::Run() {
  Service::GetCurrent()->sendLatHinh();
  ClientAutoFlow::Delay(GetInterval());
  if (--left_ == 0) Handle::EndAuto();
}
