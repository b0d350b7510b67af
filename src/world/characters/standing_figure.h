#pragma once
// A standing character, composed of its body parts, for the login screens.
class mGraphics;

struct StandingFigure {
  int head = -1, body = -1, leg = -1, weapon = -1;  // ids of body parts; missing ones aren't painted, except the head
  int gender = 0;                                   // decides which head is shown until the right one is loaded
  void paint(mGraphics& g, int x, int feetY) const;
};
