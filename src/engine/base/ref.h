#pragma once
// Reference-counted pointers. Using an empty Ref throws NullReference instead of crashing. A Weak doesn't keep its
// object alive: get() returns an empty Ref once the object is deleted.
// Objects that a Value holds or that call self() must derive from Object.
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>

struct NullReference : std::runtime_error {
  NullReference() : std::runtime_error("null reference") {}
};
struct OutOfRange : std::runtime_error {
  OutOfRange() : std::runtime_error("index out of range") {}
};

struct Object : std::enable_shared_from_this<Object> {
  Object() = default;
  Object(const Object&) : std::enable_shared_from_this<Object>() {}
  Object& operator=(const Object&) { return *this; }
  virtual ~Object() = default;
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(std::shared_ptr<T> p) : p_(std::move(p)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& o) : p_(o.shared()) {}
  T* operator->() const {
    if (!p_) throw NullReference();
    return p_.get();
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return bool(p_); }
  template <class U>
  bool operator==(const Ref<U>& o) const {
    return p_ == o.shared();
  }
  bool operator==(std::nullptr_t) const { return !p_; }
  const std::shared_ptr<T>& shared() const { return p_; }

 private:
  std::shared_ptr<T> p_;
};

template <class T, class... A>
Ref<T> make(A&&... a) {
  return std::make_shared<T>(std::forward<A>(a)...);
}

// Casts to another class. Empty if the object isn't of that class.
template <class T, class U>
Ref<T> as(const Ref<U>& r) {
  return std::dynamic_pointer_cast<T>(r.shared());
}

// Returns the Ref to an object inside its own member functions: self(this). Empty in the constructor, and if no Ref
// holds the object.
template <class T>
Ref<T> self(T* object) {
  return std::dynamic_pointer_cast<T>(object->weak_from_this().lock());
}

template <class T>
class Weak {
 public:
  Weak() = default;
  Weak(std::nullptr_t) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Weak(const Ref<U>& r) : p_(r.shared()) {}
  Ref<T> get() const { return p_.lock(); }
  explicit operator bool() const { return !p_.expired(); }

 private:
  std::weak_ptr<T> p_;
};
