#pragma once
// What a command, an action or a TAB's value store carries: nothing, a number, a flag, a text or an object.
#include <any>
#include <string>

#include "base/ref.h"

class Value {
 public:
  Value() = default;
  Value(std::nullptr_t) {}
  Value(const char* s) : v_(std::string(s)) {}
  Value(std::string s) : v_(std::move(s)) {}
  template <class T>
  requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) Value(T n) : v_(n) {}
  template <class T>
  Value(const Ref<T>& r) {
    if (r) v_ = Ref<Object>(r);
  }

  bool isEmpty() const { return !v_.has_value(); }

  // Of exactly this kind, else the fallback: an int is not read as a long or a text.
  template <class T>
  T get(T fallback = T()) const {
    auto* p = std::any_cast<T>(&v_);
    return p ? *p : fallback;
  }
  template <class T>
  bool is() const {
    return std::any_cast<T>(&v_) != nullptr;
  }
  template <class T>
  Ref<T> object() const {
    return as<T>(get<Ref<Object>>());
  }

 private:
  std::any v_;
};
