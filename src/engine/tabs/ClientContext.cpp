#include "tabs/ClientContext.h"

#include "tabs/ClientManager.h"
#include "tabs/moments.h"

std::size_t ClientContext::nextSlot() {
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
  ClientManager::Inside inside(tabId);
  isLoggedIn = false;
  runSteps(Moment::TabReset);
  routines.clear();
  for (std::size_t i = 0; i < slots_.size(); i++)  // a reset may make further states
    if (slots_[i].reset) slots_[i].reset(slots_[i].value.get());
  ownChar = nullptr;
  currentScreen = nullptr;
  clearValues();
}

void ClientContext::resetSkills() {
  for (std::size_t i = 0; i < slots_.size(); i++)
    if (slots_[i].endsWithCharacter) slots_[i].reset(slots_[i].value.get());
}

void ClientContext::teardown() {
  isReady = false;
  runSteps(Moment::TabClosing);
  resetSession();
  session = nullptr;
  service = nullptr;
  controller = nullptr;
  loginScr = nullptr;
  selectServerScr = nullptr;
  selectCharScr = nullptr;
}
