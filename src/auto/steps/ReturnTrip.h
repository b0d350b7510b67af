#pragma once
// Takes the character back to a school. If there is no way, the character dies, revives in a village and goes on from
// there.
class ReturnTrip {
 public:
  bool goTo(int map);  // call about once a second on the way; false: even dying hasn't helped

 private:
  int from_ = -1, deaths_ = 0;
};
