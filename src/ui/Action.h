#pragma once
// What a command does when it is chosen: a function, which may take what the command carries. An object's own deed is
//   Action(this, &LoginScr::submit)
// and does nothing once that object is gone.
#include <concepts>
#include <functional>
#include <memory>
#include <type_traits>

#include "base/value.h"

// Whoever commands act for.
class Actor {
 public:
  Actor() : alive_(std::make_shared<bool>(true)) {}
  Actor(const Actor&) : Actor() {}
  Actor& operator=(const Actor&) { return *this; }
  ~Actor() { *alive_ = false; }

 private:
  friend class Action;
  std::shared_ptr<bool> alive_;
};

class Action {
 public:
  Action(std::nullptr_t = nullptr) {}
  template <class F>
  requires(std::invocable<F&> || std::invocable<F&, const Value&>) &&
      (!std::same_as<std::remove_cvref_t<F>, Action>)Action(F f) {
    if constexpr (std::is_pointer_v<F>) function_ = reinterpret_cast<void (*)()>(f);
    if constexpr (std::invocable<F&, const Value&>) run_ = std::move(f);
    else run_ = [f = std::move(f)](auto&) mutable { f(); };
  }
  template <class T, class Deed>
  requires std::is_member_function_pointer_v<Deed> Action(T* who, Deed deed)
      : run_([who, deed, alive = static_cast<Actor*>(who)->alive_](const Value& param) {
          if (!*alive) return;
          if constexpr (std::invocable<Deed, T*, const Value&>) std::invoke(deed, who, param);
          else std::invoke(deed, who);
        }) {}

  explicit operator bool() const { return bool(run_); }
  void operator()(const Value& param = {}) const {
    if (run_) run_(param);
  }
  // The same named function. Deeds of objects and lambdas are like no other.
  bool operator==(const Action& other) const { return function_ && function_ == other.function_; }

 private:
  std::function<void(const Value&)> run_;
  void (*function_)() = nullptr;
};
