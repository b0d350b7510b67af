#pragma once
// The real machine: window, sound, files and network of this computer.
#include <memory>

#include "port/port.h"

namespace port {
struct Machine {
  virtual ~Machine() = default;
  virtual Platform& platform() = 0;
  virtual bool isDataShared() const = 0;     // at the start, another copy of the program was using the same data
  virtual bool hasLostSettings() const = 0;  // the settings were damaged, and some of them may be lost
};
std::unique_ptr<Machine> openMachine(int count, char** words);  // throws without a screen to draw on
}  // namespace port
