#pragma once
// A list that grows and shrinks. With a bad index, elementAt() returns an empty value, and setElementAt() and
// removeElementAt() do nothing. insertElementAt() throws OutOfRange, and so do firstElement() and lastElement() of an
// empty list. Objects are held as Refs, numbers and texts as values.
#include <string>
#include <vector>

#include "base/ref.h"

template <class T>
using Held = std::conditional_t<std::is_arithmetic_v<T> || std::is_same_v<T, std::string>, T, Ref<T>>;

template <class T = Object>
class MyVector : public Object {
 public:
  MyVector() = default;
  explicit MyVector(std::vector<Held<T>> v) : v_(std::move(v)) {}

  int size() const { return int(v_.size()); }
  bool isEmpty() const { return v_.empty(); }
  Held<T> elementAt(long i) const { return has(i) ? Held<T>(v_[std::size_t(i)]) : Held<T>(); }
  Held<T> firstElement() const { return v_.empty() ? throw OutOfRange() : Held<T>(v_.front()); }
  Held<T> lastElement() const { return v_.empty() ? throw OutOfRange() : Held<T>(v_.back()); }

  void addElement(Held<T> o) { v_.push_back(std::move(o)); }
  void insertElementAt(Held<T> o, long i) {
    if (i < 0 || i > long(v_.size())) throw OutOfRange();
    v_.insert(v_.begin() + i, std::move(o));
  }
  void setElementAt(Held<T> o, long i) {
    if (has(i)) v_[std::size_t(i)] = std::move(o);
  }
  void removeElementAt(long i) {
    if (has(i)) v_.erase(v_.begin() + i);
  }
  void removeElement(const Held<T>& o) { removeElementAt(indexOf(o)); }
  void removeAllElements() { v_.clear(); }

  int indexOf(const Held<T>& o) const {
    for (std::size_t i = 0; i < v_.size(); i++)
      if (v_[i] == o) return int(i);
    return -1;
  }
  bool contains(const Held<T>& o) const { return indexOf(o) >= 0; }

  // For range-based loops. If the body may change the list, use each() or copy() instead.
  auto begin() const { return v_.begin(); }
  auto end() const { return v_.end(); }
  std::vector<Held<T>> copy() const { return v_; }

 private:
  bool has(long i) const { return i >= 0 && i < long(v_.size()); }
  std::vector<Held<T>> v_;
};
