#pragma once
// A journey that a step asks for tick after tick. Where no way leads it is given up for a minute, or until the
// character has come to another map: whatever the mode can do here goes on meanwhile.
#include <cstdint>

class Trip {
 public:
  bool goTo(int map);  // false: there is no way, for now

 private:
  int target_ = -1, from_ = -1;
  std::int64_t restUntil_ = 0;
};
