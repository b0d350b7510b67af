#pragma once
// Journeys that a step asks for tick after tick.
#include <cstdint>

// Where no way leads it is given up for a minute, or until the character has come to another map: whatever the mode can
// do here goes on meanwhile.
class Trip {
 public:
  bool goTo(int map);  // false: there is no way, for now

 private:
  int target_ = -1, from_ = -1;
  std::int64_t restUntil_ = 0;
};

// Back to a village or a school. Some maps are only left by dying.
class WayBack {
 public:
  bool goTo(int map);  // false: that hasn't helped either

 private:
  int from_ = -1, deaths_ = 0;
};
