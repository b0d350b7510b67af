#pragma once
// Settings whose value is typed: the question, and what its answer does.
//   settings::askNumber("Tốc độ", settings::takeNumber<1, 20, setSpeed>);
#include <optional>
#include <string>

#include "app/ClientSettings.h"
#include "auto/Handle.h"
#include "ui/Action.h"

namespace settings {
void askNumber(const std::string& prompt, Action typed);

// The answer, when it is a whole number within the limits. It closes the question; anything else is refused.
std::optional<int> typedNumber(int low, int high);

template <int low, int high, void (*set)(int)>
void takeNumber() {
  const auto value = typedNumber(low, high);
  if (!value) return;
  set(*value);
  Handle::SaveSettings();
}
}  // namespace settings
