#pragma once
// The parameter that a button or menu entry passes to its action: nothing, a number, a flag, a text or an object.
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

  // Returns the value if it has exactly this type, otherwise the fallback. An int can't be read as a long or as a text.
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
