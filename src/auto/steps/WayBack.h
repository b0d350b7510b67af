#pragma once
// Back to a village or a school, asked for tick after tick. Some maps are only left by dying.
class WayBack {
 public:
  bool goTo(int map);  // false: that hasn't helped either

 private:
  int from_ = -1, deaths_ = 0;
};
