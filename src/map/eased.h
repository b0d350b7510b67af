#pragma once
// A position that closes in on its target, in whole pixels; what is left over counts in sixteenths.
struct Eased {
  int position = 0, target = 0, remainder = 0;

  void step(int sixteenths) {  // of the way
    remainder += (target - position) * sixteenths;
    position += remainder >> 4;
    remainder &= 15;
  }
};
