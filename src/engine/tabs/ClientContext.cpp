/*
 * Ends an account's stay in the game at three depths: the states that end with the character, the
 * whole session, or the session together with its connection and screens.
 */
#include "tabs/ClientContext.h"

#include "tabs/ClientManager.h"
#include "tabs/moments.h"

// A type takes its number at its first use in any account, so it has the same slot in all of them.
std::size_t ClientContext::nextSlot() {
  static std::size_t count = 0;
  return count++;
}

void ClientContext::resetSession() {
  // Steps and reset functions that ask for the current account must get this one, even if another
  // is shown.
  ClientManager::Inside inside(tabId);
  isLoggedIn = false;
  runEvent(Moment::TabReset);
  routines.clear();
  for (std::size_t i = 0; i < slots_.size(); i++)  // with an index, because a reset may add states to slots_
    if (slots_[i].reset) slots_[i].reset(slots_[i].value.get());
  ownChar = nullptr;
  currentScreen = nullptr;
}

void ClientContext::resetCharacterStates() {
  for (std::size_t i = 0; i < slots_.size(); i++)
    if (slots_[i].endsWithCharacter) slots_[i].reset(slots_[i].value.get());
}

void ClientContext::teardown() {
  isReady = false;
  resetSession();
  session = nullptr;
  service = nullptr;
  controller = nullptr;
  loginScr = nullptr;
  selectServerScr = nullptr;
  selectCharScr = nullptr;
}
