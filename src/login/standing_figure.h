#pragma once
// A character that just stands there, put together from body parts, as the screens before the game show it.
class mGraphics;

struct StandingFigure {
  int head = -1, body = -1, leg = -1, weapon = -1;  // ids of body parts; those that are missing are not drawn
  int gender = 0;                                   // of the head that stands in until the right one has arrived
  void paint(mGraphics& g, int x, int feetY) const;
};
