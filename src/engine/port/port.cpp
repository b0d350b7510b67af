/*
 * Keeps a plain pointer to the services, so the Platform must outlive its use.
 */
#include "port/port.h"

#include <stdexcept>

namespace port {
namespace {
Platform* current = nullptr;
}
void use(Platform& p) { current = &p; }
Platform& get() {
  if (!current) throw std::logic_error("no platform yet");
  return *current;
}
}  // namespace port
