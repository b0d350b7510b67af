#pragma once
// A position that moves smoothly to its target, in whole pixels. The remainder is kept in sixteenths of a pixel.
struct Eased {
  int position = 0, target = 0, remainder = 0;

  void step(int sixteenths) {  // moves by this many sixteenths of the remaining way
    remainder += (target - position) * sixteenths;
    position += remainder >> 4;
    remainder &= 15;
  }
};
