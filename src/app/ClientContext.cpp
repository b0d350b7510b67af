/*
 * Keeps the named values and numbered slots of one account and empties them when its session ends.
 */
#include "app/ClientContext.h"

std::size_t ClientContext::nextSlot() {
  // Shared by all accounts, so a slot has the same number in each of them.
  static std::size_t count = 0;
  return count++;
}

void ClientContext::setValue(std::string_view key, Value value) {
  if (!key.empty()) values_[std::string(key)] = std::move(value);
}
Value ClientContext::getRawValue(std::string_view key) const {
  auto it = values_.find(key);
  return it == values_.end() ? Value() : it->second;
}
void ClientContext::removeValue(std::string_view key) {
  auto it = values_.find(key);
  if (it != values_.end()) values_.erase(it);
}
void ClientContext::clearValues() { values_.clear(); }

void ClientContext::resetSession() {
  isLoggedIn = isForeground = false;
  routines.clear();
  // A slot without a value has nothing to reset.
  for (auto& s : slots_)
    if (s.value) s.reset(s.value.get());
  ownChar = nullptr;
  currentScreen = nullptr;
  clearValues();
}

void ClientContext::teardown() { resetSession(); }
