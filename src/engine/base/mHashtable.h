#pragma once
// A table of objects by name. For an unknown key, getValue() returns an empty Ref.
#include <string>
#include <string_view>
#include <unordered_map>

#include "base/ref.h"

template <class T = Object>
class mHashtable {
 public:
  Ref<T> getValue(const std::string& key) const {
    auto it = map_.find(key);
    return it == map_.end() ? Ref<T>() : it->second;
  }
  void putValue(const std::string& key, Ref<T> value) { map_[key] = std::move(value); }
  void remove(const std::string& key) { map_.erase(key); }
  void clear() { map_.clear(); }
  int size() const { return int(map_.size()); }
  auto begin() const { return map_.begin(); }
  auto end() const { return map_.end(); }

 private:
  std::unordered_map<std::string, Ref<T>> map_;
};
