#pragma once
// Takes the character back to a village or school. Where no way leads out, the character dies, which also brings it to
// a village.
class ReturnTrip {
 public:
  bool goTo(int map);  // call in each tick; false: even dying hasn't helped

 private:
  int from_ = -1, deaths_ = 0;
};
