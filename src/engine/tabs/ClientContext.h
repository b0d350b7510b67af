#pragma once
// What one TAB owns: its connection, screens, character and the features' states. One for each TAB, made at start and
// never replaced. Main thread, or a thread that runs inside the TAB.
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
  bool isReady = false;     // set up; may run in the background
  bool isLoggedIn = false;  // in the game world
  Ref<Session_ME> session;
  Ref<Service> service;
  Ref<Controller> controller;
  Ref<Char> ownChar;
  Ref<LoginScr> loginScr;
  Ref<SelectServerScr> selectServerScr;
  Ref<SelectCharScr> selectCharScr;
  Ref<mScreen> currentScreen;
  Routines routines;

  void resetSession();  // the return to login: states are set back, see tabs/tab.h
  void resetSkills();   // the character is forgotten: only what ends with it
  void teardown();      // the TAB is closed

  template <class T>
  T& state() {
    static const std::size_t slot = nextSlot();
    if (slot < slots_.size() && slots_[slot].value) return *static_cast<T*>(slots_[slot].value.get());
    const auto made = std::make_shared<T>();  // it may make others
    if (slot >= slots_.size()) slots_.resize(slot + 1);
    auto& s = slots_[slot];
    s.value = made;
    if constexpr (!requires { T::outlivesLogin; }) s.reset = [](void* p) { setBack(*static_cast<T*>(p)); };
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
  static void setBack(T& state) {
    if constexpr (requires { state.reset(); }) state.reset();
    else state = T();
  }
  static std::size_t nextSlot();
  std::vector<Slot> slots_;
};
