#pragma once
// The on-screen keyboard of phones. A desktop has none: both open nothing.
#include <string>

#include "base/ref.h"

class Command;

class TouchScreenKeyboard : public Object {
 public:
  std::string text;
  bool isActive = false;
  static Ref<TouchScreenKeyboard> open(const std::string& /*text*/, bool /*numeric*/, bool /*secure*/,
                                       const std::string& /*placeholder*/) {
    return nullptr;
  }
};

namespace ipKeyboard {
constexpr int TEXT = 0, NUMERIC = 1, PASSWORD = 2;
inline void open(const std::string& /*placeholder*/, int /*mode*/, const std::string& /*text*/,
                 const Ref<Command>& /*told*/) {}
}  // namespace ipKeyboard
