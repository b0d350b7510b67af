#pragma once
// A rectangle of the screen, in logical pixels. Its edges belong to it.
struct Area {
  int x = 0, y = 0, w = 0, h = 0;

  bool holds(int px, int py) const { return px >= x && px <= x + w && py >= y && py <= y + h; }
  bool isHeld() const;       // the pointer is down in it, or was just released there
  bool isTapped() const;     // a tap has just ended in it
  bool isPointedAt() const;  // the pointer has just moved over it, without a press
  bool operator==(const Area&) const = default;
};
