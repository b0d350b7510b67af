#pragma once
// Everything that belongs to one account: its connection, screens, character, and the states of the features (see
// tab.h). There is one for each of the six accounts, for the whole run. Main thread.
#include <cstddef>
#include <memory>
#include <vector>

#include "base/ref.h"
#include "base/routine.h"

class Char;
class Controller;
class LoginScr;
class SelectCharScr;
class SelectServerScr;
class Service;
class Session_ME;
class mScreen;

class ClientContext {
 public:
  int tabId = 0;
  bool isReady = false;     // the account is open, so it may play in the background
  bool isLoggedIn = false;  // its character is in the game; false while the account reconnects
  Ref<Session_ME> session;
  Ref<Service> service;
  Ref<Controller> controller;
  Ref<Char> ownChar;
  Ref<LoginScr> loginScr;
  Ref<SelectServerScr> selectServerScr;
  Ref<SelectCharScr> selectCharScr;
  Ref<mScreen> currentScreen;
  Routines routines;

  // Resets the states of the features, except those with outlivesLogin, and drops the character, the screen and the
  // routines. See Moment::TabReset for when this happens.
  void resetSession();
  // Resets only the states with endsWithCharacter. Called when the game ends, also by a lost connection.
  void resetCharacterStates();
  void teardown();  // when the account is closed

  template <class T>
  T& state() {
    static const std::size_t slot = nextSlot();
    if (slot < slots_.size() && slots_[slot].value) return *static_cast<T*>(slots_[slot].value.get());
    const auto made = std::make_shared<T>();  // first, because the constructor may add other states to slots_
    if (slot >= slots_.size()) slots_.resize(slot + 1);
    auto& s = slots_[slot];
    s.value = made;
    if constexpr (!requires { T::outlivesLogin; }) s.reset = [](void* p) { resetState(*static_cast<T*>(p)); };
    s.endsWithCharacter = requires { T::endsWithCharacter; };
    return *made;
  }

 private:
  struct Slot {
    std::shared_ptr<void> value;
    void (*reset)(void*) = nullptr;
    bool endsWithCharacter = false;
  };
  template <class T>
  static void resetState(T& state) {
    if constexpr (requires { state.reset(); }) state.reset();
    else state = T();
  }
  static std::size_t nextSlot();
  std::vector<Slot> slots_;
};
