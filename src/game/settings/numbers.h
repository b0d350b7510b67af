#pragma once
// Settings whose value is typed: the question, and what its answer does.
//   const Actions rows{{1511, settings::takeNumber<10, 90, setHpValue>}};
#include <optional>
#include <string>

#include "app/ClientSettings.h"
#include "auto/Handle.h"

class Value;

namespace settings {
void askNumber(const std::string& prompt, int action);

// The answer, when it is a whole number within the limits. It closes the question; anything else is refused.
std::optional<int> typedNumber(int low, int high);

template <int low, int high, void (*set)(int)>
void takeNumber(const Value&) {
  const auto value = typedNumber(low, high);
  if (!value) return;
  set(*value);
  Handle::SaveSettings();
}
}  // namespace settings
