#pragma once
// An array of fixed length whose indexes are always checked: a bad one throws OutOfRange.
#include <algorithm>
#include <initializer_list>
#include <vector>

#include "base/ref.h"

template <class T>
class Array {
 public:
  // std::vector<bool> can't return references to its elements, so flags are stored as char.
  using Stored = std::conditional_t<std::is_same_v<T, bool>, char, T>;
  Array() = default;
  explicit Array(int n, const T& v = T()) : v_(n < 0 ? throw OutOfRange() : std::size_t(n), Stored(v)) {}
  Array(std::initializer_list<T> l) : v_(l.begin(), l.end()) {}
  template <class It>
  Array(It first, It last) : v_(first, last) {}
  int size() const { return int(v_.size()); }
  bool empty() const { return v_.empty(); }
  Stored& operator[](long i) { return v_[at(i)]; }
  const Stored& operator[](long i) const { return v_[at(i)]; }
  void fill(const T& v) { std::fill(v_.begin(), v_.end(), Stored(v)); }
  auto begin() { return v_.begin(); }
  auto end() { return v_.end(); }
  auto begin() const { return v_.begin(); }
  auto end() const { return v_.end(); }
  const Stored* data() const { return v_.data(); }
  bool operator==(const Array&) const = default;

 private:
  std::size_t at(long i) const {
    if (i < 0 || i >= long(v_.size())) throw OutOfRange();
    return std::size_t(i);
  }
  std::vector<Stored> v_;
};
