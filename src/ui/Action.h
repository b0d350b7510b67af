#pragma once
// The function or lambda that a Command runs when it is chosen. It may take the param of the command. To call a member
// function of an object that derives from Actor, write
//   Action(this, &LoginScr::submit)
// Such an action does nothing if the object has been deleted.
#include <concepts>
#include <functional>
#include <memory>
#include <type_traits>

#include "base/value.h"

// The base class of objects whose member functions are used as actions. Tells the actions when the object is deleted.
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
    if constexpr (std::is_pointer_v<F>) {
      if (!f) return;
      function_ = reinterpret_cast<void (*)()>(f);
    }
    if constexpr (std::invocable<F&, const Value&>) run_ = std::move(f);
    else run_ = [f = std::move(f)](auto&) mutable { f(); };
  }
  template <class T, class Method>
  requires std::is_member_function_pointer_v<Method> Action(T* object, Method method)
      : run_([object, method, alive = static_cast<Actor*>(object)->alive_](const Value& param) {
          if (!*alive) return;
          if constexpr (std::invocable<Method, T*, const Value&>) std::invoke(method, object, param);
          else std::invoke(method, object);
        }) {}

  explicit operator bool() const { return bool(run_); }
  void operator()(const Value& param = {}) const {
    if (run_) run_(param);
  }
  // True if both are the same plain function. Lambdas and member functions are never equal.
  bool operator==(const Action& other) const { return function_ && function_ == other.function_; }

 private:
  std::function<void(const Value&)> run_;
  void (*function_)() = nullptr;
};
